#pragma once

#include "economy/rewards/Requirement.h"
#include "economy/rewards/Reward.h"
#include "platform/text/DateTime.h"
#include "saves/DataManager.h"

// An offer of several packs for a while, with a reward for who has them all.
class GameItemBundle : public RefTarget {
public:
    explicit GameItemBundle(std::shared_ptr<const GameItemBundleDB> row);

    int ID() const { return row->Id; }
    const std::string& name() const { return row->Name; }  // keys
    const std::string& description() const { return row->Description; }
    const std::string& requirementTemplateID() const { return row->RequirementTemplateId; }
    const std::string& rewardTemplateID() const { return row->RewardTemplateId; }
    DateTime startTime() const { return start; }
    DateTime endTime() const { return end; }
    bool completed() const { return save->completed; }  // the player has all packs
    bool claimed() const { return save->claimed; }      // and their reward

    void Update();
    bool MeetRequirements();
    bool CheckCompleted();
    void ClaimReward();
    bool TimeValid() const;

    bool isMeetRequirement = false;  // it may be offered
    std::vector<std::shared_ptr<Requirement>> listRequirement;
    RewardList listReward;

private:
    std::shared_ptr<const GameItemBundleDB> row;
    std::shared_ptr<GameItemBundleSave> save;
    DateTime start, end;
};
