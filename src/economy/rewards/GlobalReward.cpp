/*
 * Joins a database row with the player's save of it, and builds the requirements and rewards from
 * the templates that the row names. Completing and rewarding are two separate steps with a saved
 * flag each: Complete records that the requirements were met, FetchRewards hands out the rewards
 * later.
 */
#include "economy/rewards/GlobalReward.h"

#include <algorithm>

#include "economy/rewards/RewardFactory.h"

// Requirements and Rewards are declared before the member row and so are built first; the name row
// means the parameter here, which is already valid.
GlobalReward::GlobalReward(std::shared_ptr<const GlobalRewardDB> row)
    : Requirements(RequirementFactory::CreateRequirementFromTemplate(row->RequirementTemplateId)),
      Rewards(RewardFactory::CreateRewardFromTemplate(row->RewardTemplateId)),
      row(row),
      save{G::Data().UserData->GetGlobalRewardSave(row->Id)} {
    for (const auto& reward : Rewards) reward->Rewarded = Rewarded();
}

bool GlobalReward::MeetRequirements() {
    // An empty list would satisfy all_of, and a template without rows would then give its gift to
    // everybody.
    return !Requirements.empty() && std::all_of(Requirements.begin(), Requirements.end(),
                                                [](auto& one) { return one->MeetRequirement(); });
}

bool GlobalReward::Complete() {
    if (Completed()) return false;
    save->Completed = true;
    return true;
}

void GlobalReward::FetchRewards() {
    // Once, also what could be given again.
    for (const auto& reward : Rewards) reward->Rewarded = Rewarded();
    RewardFactory::FetchRewardFromList(Rewards);
    save->Rewarded = true;
}

std::string GlobalReward::ToString() const {
    std::string text = "GlobalReward ##########\nGlobalRewardDB : " + ::ToString(*row);
    text += "\nGlobalRewardSave : " + ::ToString(*save);
    text += "\nRequirements : " + ::ToString(Requirements.size());
    text += "\nRewards : " + ::ToString(Rewards.size());
    for (const auto& requirement : Requirements)
        text += "\n" + EnumName(requirement->Type) + " : " + requirement->ToString();
    for (const auto& reward : Rewards) text += "\n" + EnumName(reward->Type) + " : " + reward->ToString();
    return text;
}
