#pragma once

#include "economy/rewards/Requirement.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

// A gift that every player gets once, wherever in the game its requirements come to hold.
class GlobalReward : public RefTarget {
public:
    explicit GlobalReward(std::shared_ptr<const GlobalRewardDB> row);

    int ID() const { return row->Id; }
    const std::string& Name() const { return row->Name; }
    const std::string& RequirementTemplateID() const { return row->RequirementTemplateId; }
    const std::string& RewardTemplateID() const { return row->RewardTemplateId; }
    const std::string& BackgroundImage() const { return row->BackgroundImage; }
    const std::string& Description() const { return row->Description; }  // key
    bool Completed() const { return save->Completed; }
    bool Rewarded() const { return save->Rewarded; }

    bool MeetRequirements();
    bool Complete();  // false when it was already
    void FetchRewards();
    std::string ToString() const override;

    std::vector<std::shared_ptr<Requirement>> Requirements;
    RewardList Rewards;

private:
    std::shared_ptr<const GlobalRewardDB> row;
    std::shared_ptr<GlobalRewardSave> save;
};
