/*
 * Builds one GlobalReward for each database row and checks them at every update. Gifts whose
 * requirements have come to hold are marked as completed and announced together in one event.
 */
#include "economy/rewards/GlobalRewardManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"

REGISTER_CLASS(GlobalRewardManager)

GlobalRewardManager& G::GlobalReward() {
    return GlobalRewardManager::Instance();
}

Engines GlobalRewardManager::Dependencies() {
    return {&G::Player()};
}

void GlobalRewardManager::SetUp() {
    CDebug::Log("createGlobalReward ...");
    GlobalRewards.clear();
    for (const auto& row : G::GameDB().DB->GlobalRewards)
        GlobalRewards.push_back(std::make_unique<::GlobalReward>(row));
    CDebug::LogWarning("GlobalRewards[", GlobalRewards.size(), "] ##########\n");
}

void GlobalRewardManager::UpdateEngine() {
    std::vector<::GlobalReward*> completed;
    // Complete comes last because it changes the save; its flag keeps a gift from being announced
    // again at the next update.
    for (const auto& reward : GlobalRewards)
        if (!reward->Completed() && reward->MeetRequirements() && reward->Complete())
            completed.push_back(reward.get());
    if (completed.empty()) return;

    CDebug::Log("GlobalRewardManager.OnCompleted : ", completed.size());
    OnCompleted.Raise(completed);
}
