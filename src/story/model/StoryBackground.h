#pragma once

#include <memory>
#include <string>

#include "core/records/db/StoryRows.h"
#include "platform/base/Ref.h"

// A picture on a story's timeline.
class StoryBackground : public RefTarget {
public:
    explicit StoryBackground(std::shared_ptr<const StoryBackgroundDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    int StoryID() const { return row->StoryId; }
    const std::string& Name() const { return row->Name; }  // key
    const std::string& Image() const { return row->Image; }
    int Year() const { return row->Year; }
    std::string Description() const;  // in the player's language
    std::string ToString() const override;

private:
    std::shared_ptr<const StoryBackgroundDB> row;
};

// The order of a timeline: by year, then by ID.
struct StoryBackgroundComparer {
    int Compare(const StoryBackground& first, const StoryBackground& second) const;
};
