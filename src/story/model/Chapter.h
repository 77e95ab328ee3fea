#pragma once

#include <memory>
#include <utility>

#include "core/records/db/StoryRows.h"

// A chapter of the story. The chapter manager makes each one once, for the whole run.
class Chapter {
public:
    explicit Chapter(std::shared_ptr<const ChapterDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    bool IsLoopAvailable() const { return row->IsLoopAvailable; }  // its ladder goes on in a loop
    int MaxCommanderLevel() const { return row->MaxCommanderLevel; }
    int MaxDroneLevel() const { return row->MaxDroneLevel; }

private:
    std::shared_ptr<const ChapterDB> row;
};
