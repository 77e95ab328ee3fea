#include "economy/rewards/GlobalRewardManager.h"

REGISTER_CLASS(GlobalRewardManager)

GlobalRewardManager& G::GlobalReward() {
    return GlobalRewardManager::Instance();
}
