/*
 * Builds a player level from its table row: the trigger becomes the requirement and the template
 * id the list of rewards, which FetchReward hands out.
 */
#include "economy/player/PlayerLevel.h"

#include "core/engine/CDebug.h"
#include "economy/rewards/RewardFactory.h"

// `given` may be moved only after the other two have read it. Members are initialised in the order
// of their declaration, so `row` has to stay declared last.
PlayerLevel::PlayerLevel(std::shared_ptr<const PlayerLevelDB> given)
    : Requirement(std::dynamic_pointer_cast<ExpressionRequirement>(
          RequirementFactory::CreateRequirement(RequirementType::Expression, given->Trigger))),
      Rewards(RewardFactory::CreateRewardFromTemplate(given->RewardTemplateId)),
      row(std::move(given)) {}

void PlayerLevel::FetchReward() {
    CDebug::LogNotice("PlayerLevel.FetchReward");
    RewardFactory::FetchRewardFromList(Rewards);
}

std::string PlayerLevel::ToString() const {
    std::string text = CDebug::Join("PlayerLevel ##########\nPlayerLevelDB : ", *row,
                                    "\nRequirement : ", Requirement ? Requirement->ToString() : "",
                                    "\nRewards : ", Rewards.size());
    for (const std::shared_ptr<Reward>& reward : Rewards)
        text += CDebug::Join("\n\nReward[", reward->Type, "] : ", *reward);
    return text;
}
