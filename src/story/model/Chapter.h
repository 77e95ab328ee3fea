#pragma once

#include <memory>
#include <utility>

#include "core/records/db/StoryRows.h"
#include "platform/base/Ref.h"
#include "story/model/SubChapter.h"

// A chapter of the story. The chapter manager makes each one once, for the whole run.
class Chapter : public RefTarget {
public:
    explicit Chapter(std::shared_ptr<const ChapterDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    int EpisodeID() const { return row->EpisodeId; }
    bool IsLoopAvailable() const { return row->IsLoopAvailable; }  // its ladder goes on in a loop
    int MaxCommanderLevel() const { return row->MaxCommanderLevel; }
    int MaxDroneLevel() const { return row->MaxDroneLevel; }
    double GetUnlockPrice(CurrencyType currencyType) const;  // -1: not for this currency
    void Unlock();                                           // with the sub-chapter where it begins

    SubChapter* CurrentSubChapter() const { return currentSubChapter; }  // none when it has none
    void SetCurrentSubChapter(SubChapter* subChapter) { currentSubChapter = subChapter; }

private:
    std::shared_ptr<const ChapterDB> row;
    SubChapter* currentSubChapter = nullptr;
};
