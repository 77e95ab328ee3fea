/*
 * Registers GlobalRewardManager and makes its instance available through G.
 */
#include "economy/GlobalRewardManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(GlobalRewardManager)

GlobalRewardManager& G::GlobalReward() {
    return GlobalRewardManager::Instance();
}
