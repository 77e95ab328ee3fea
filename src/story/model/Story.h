#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "core/records/db/StoryRows.h"

class Episode;

// A story of the library. The story manager makes each one once, for the whole run.
class Story {
public:
    explicit Story(std::shared_ptr<const StoryDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    std::string Name() const;                // in the player's language
    std::vector<Episode*> Episodes() const;  // in the order of the database

private:
    std::shared_ptr<const StoryDB> row;
};
