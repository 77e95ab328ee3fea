#pragma once

#include <memory>
#include <string>

#include "core/records/db/EconomyRows.h"
#include "economy/rewards/Requirement.h"
#include "economy/rewards/Reward.h"

// One of the levels that players reach with experience.
class PlayerLevel : public RefTarget {
public:
    explicit PlayerLevel(std::shared_ptr<const PlayerLevelDB> row);

    int ID() const { return row->Id; }  // the level
    const std::string& Trigger() const { return row->Trigger; }
    const std::string& RewardTemplateID() const { return row->RewardTemplateId; }

    void FetchReward();
    std::string ToString() const override;

    std::shared_ptr<ExpressionRequirement> Requirement;  // null when the trigger cannot be read
    RewardList Rewards;

private:
    std::shared_ptr<const PlayerLevelDB> row;
};
