#pragma once

#include <memory>
#include <vector>

#include "core/records/db/StoryRows.h"
#include "economy/player/Price.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

class Chapter;
class Story;

// An episode of a story. The episode manager makes each one once, for the whole run.
class Episode : public RefTarget {
public:
    explicit Episode(std::shared_ptr<const EpisodeDB> row);

    int ID() const { return row->Id; }
    int StoryID() const { return row->StoryId; }
    std::string Name() const;  // in the player's language
    ::EpisodeType EpisodeType() const { return row->EpisodeType; }
    const std::string& ImageName() const { return row->ImageName; }
    bool IsAvailable() const { return row->IsAvailable; }
    bool Unlocked() const { return save->Unlocked; }
    bool Started() const { return save->Started; }
    bool Completed() const { return save->Completed; }
    int LastChapterID() const { return save->LastChapterID; }
    EpisodeSave& Save() const { return *save; }

    std::vector<Chapter*> Chapters() const;  // in the order of the database
    int CalcTotalCompleted() const;          // chapters
    int CalcNumOfCompletedChapters() const { return CalcTotalCompleted(); }
    Story* GetStory() const;

    void Unlock();  // with its rewards
    void Start() { save->Started = true; }
    void Complete() { save->Completed = true; }

    // Null when there is no such price.
    Price* GetPriceByIndex(int index);
    Price* GetPrice(CurrencyType currencyType);
    std::vector<Price> Prices;

    std::string ToString() const override;

    std::shared_ptr<Reward> ExpReward, MoneyReward;

private:
    std::shared_ptr<const EpisodeDB> row;
    std::shared_ptr<EpisodeSave> save;
};
