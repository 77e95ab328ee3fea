#pragma once

#include <memory>
#include <utility>

#include "core/records/db/StoryRows.h"

// An episode of a story. The episode manager makes each one once, for the whole run.
class Episode {
public:
    explicit Episode(std::shared_ptr<const EpisodeDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    int StoryID() const { return row->StoryId; }

private:
    std::shared_ptr<const EpisodeDB> row;
};
