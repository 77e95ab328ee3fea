#pragma once

#include <memory>
#include <utility>

#include "core/records/db/StoryRows.h"

// A story of the library. The story manager makes each one once, for the whole run.
class Story {
public:
    explicit Story(std::shared_ptr<const StoryDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }

private:
    std::shared_ptr<const StoryDB> row;
};
