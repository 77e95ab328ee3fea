#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "core/records/db/StoryRows.h"

class Chapter;

// An episode of a story. The episode manager makes each one once, for the whole run.
class Episode {
public:
    explicit Episode(std::shared_ptr<const EpisodeDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    int StoryID() const { return row->StoryId; }
    std::vector<Chapter*> Chapters() const;  // in the order of the database

private:
    std::shared_ptr<const EpisodeDB> row;
};
