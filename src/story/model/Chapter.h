#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "core/records/db/StoryRows.h"
#include "platform/base/Ref.h"
#include "story/model/SubChapter.h"

// A chapter of the story. The chapter manager makes each one once, for the whole run.
class Chapter : public RefTarget {
public:
    explicit Chapter(std::shared_ptr<const ChapterDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    const std::string& Name() const { return row->Name; }
    int EpisodeID() const { return row->EpisodeId; }
    const std::string& PrefabFile() const { return row->PrefabFile; }  // its stage effects, often none
    bool IsAvailable() const { return row->IsAvailable; }              // released
    bool IsLoopAvailable() const { return row->IsLoopAvailable; }      // its ladder goes on in a loop
    int MaxCommanderLevel() const { return row->MaxCommanderLevel; }
    int MaxDroneLevel() const { return row->MaxDroneLevel; }
    double GetUnlockPrice(CurrencyType currencyType) const;  // -1: not for this currency
    bool Unlocked() const;
    bool Played() const;  // if only its beginning
    bool Completed() const;
    void Unlock();  // with the sub-chapter where it begins
    void Start();

    std::vector<SubChapter*> SubChapters() const;     // the regular ones, in the order of the database
    std::vector<SubChapter*> AllSubChapters() const;  // with bonus ones and shards

    SubChapter* CurrentSubChapter() const { return currentSubChapter; }  // none when it has none
    void SetCurrentSubChapter(SubChapter* subChapter) { currentSubChapter = subChapter; }

private:
    std::shared_ptr<const ChapterDB> row;
    SubChapter* currentSubChapter = nullptr;
};
