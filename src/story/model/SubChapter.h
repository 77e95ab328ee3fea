#pragma once

#include <memory>
#include <utility>

#include "core/records/db/StoryRows.h"

// A part of a chapter, told by one dialogue file.
class SubChapter {
public:
    explicit SubChapter(std::shared_ptr<const SubChapterDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    int ChapterID() const { return row->ChapterId; }
    const std::string& DialogueFile() const { return row->DialogueFile; }
    bool IsRegular() const { return row->Type.empty() || row->Type == "Normal"; }  // no bonus, no shard

private:
    std::shared_ptr<const SubChapterDB> row;
};
