#pragma once

#include <memory>
#include <vector>

#include "core/records/db/StoryRows.h"
#include "economy/rewards/Reward.h"
#include "platform/text/DateTime.h"
#include "saves/DataManager.h"
#include "story/model/StoryBackground.h"

class Chapter;
class Episode;
struct StoryRate;

// A story of the library. The story manager makes each one once, for the whole run.
class Story : public RefTarget {
public:
    explicit Story(std::shared_ptr<const StoryDB> row);
    ~Story();

    int ID() const { return row->Id; }
    std::string Name() const;  // these three in the player's language
    std::string Synopsis() const;
    std::string PromotionText() const;
    const std::string& PromotionUrl() const { return row->PromotionUrl; }
    const std::string& ImageName() const { return row->ImageName; }
    const std::string& HeaderImageName() const { return row->HeaderImageName; }
    bool IsAvailable() const { return row->IsAvailable; }
    DateTime StartTime() const;
    std::string StartTimeLabel() const;  // "3 weeks left..."
    bool Unlocked() const { return save->Unlocked; }
    bool Started() const { return save->Started; }
    bool Completed() const { return save->Completed; }
    int LastEpisodeID() const { return save->LastEpisodeID; }
    StorySave& Save() const { return *save; }

    std::vector<Episode*> Episodes() const;          // in the order of the database
    int CalcTotalCompleted() const;                  // episodes
    std::vector<Chapter*> Chapters() const;          // of all episodes
    std::vector<std::string> DialogueFiles() const;  // of the chapters that are released

    void Unlock() { save->Unlocked = true; }
    void Start() { save->Started = true; }
    void Complete();  // with its rewards

    void AddStoryBackground(std::shared_ptr<StoryBackground> background);  // if it belongs to this story
    StoryBackground* GetStoryBackground(int id) const;                     // null when there is no such one
    void ClearStoryBackgrounds() { StoryBackgrounds.clear(); }
    std::vector<std::shared_ptr<StoryBackground>> StoryBackgrounds;

    bool Rate(double rate, Callback<bool, Story*, double> callback);  // asynchronous
    bool IsRated() const;
    std::shared_ptr<::StoryRate> StoryRate;  // null until it has been fetched

    std::string ToString() const override;

    std::shared_ptr<Reward> ExpReward, MoneyReward;

private:
    std::shared_ptr<const StoryDB> row;
    std::shared_ptr<StorySave> save;
};
