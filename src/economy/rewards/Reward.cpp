#include "economy/rewards/Reward.h"

#include "core/engine/CDebug.h"

Reward::Reward(RewardType type, std::string value, double quantity)
    : Type(type), RewardValue(std::move(value)), RewardQuantity(quantity) {}

void Reward::FetchReward(double multiplier) {
    if (Rewarded) {
        CDebug::LogError("[Reward].Already rewarded : ", Type, "-", RewardValue);
        return;
    }
    if (GetReward(multiplier) != NotGiven) Rewarded = OneTimeReward;
}

double Reward::GetReward(double) {
    CDebug::LogWarning("[Reward].REWARD NOT IMPLEMENTED ", Type, "-", RewardValue);
    return NotGiven;
}
