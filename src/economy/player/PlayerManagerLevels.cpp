/*
 * Raises the player's level once the requirement of the next one is met, and gives its rewards.
 * CheckLevel takes at most one level per call; levelUp charges the target, fetches the rewards and
 * sums them up by type in _rewardHistory. FireOnLevelUp announces the level with that sum, so
 * levels gained before it runs share one announcement.
 */
#include <algorithm>

#include "core/engine/CDebug.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "platform/base/Time.h"

static constexpr double HighestLevelExp = 10000;  // shown to those who have reached all levels

PlayerLevel* PlayerManager::GetLevel(int id) const {
    return ListUtil::FindByID(PlayerLevels, id);
}

// One whose trigger cannot be read can never be reached.
PlayerLevel* PlayerManager::GetReadableLevel(int id) const {
    PlayerLevel* level = GetLevel(id);
    return level && level->Requirement ? level : nullptr;
}

// A next level without a readable requirement gives HighestLevelExp too, so this value alone does
// not prove that the last level is reached.
double PlayerManager::GetNextLevelExp() const {
    const PlayerLevel* next = GetReadableLevel(Level() + 1);
    return next ? next->Requirement->TargetValue : HighestLevelExp;
}

void PlayerManager::CheckLevel() {
    CDebug::Log("[PlayerManager].Current Exp : ", Exp());
    PlayerLevel* next = GetReadableLevel(Level() + 1);
    if (!next) return;
    CDebug::Log("[PlayerManager].nextLevel : ", next->Requirement->TargetValue);
    if (next->Requirement->MeetRequirement()) levelUp(*next);
}

// The experience that is left over may reach the following level, which then comes first.
void PlayerManager::levelUp(PlayerLevel& level) {
    double target = level.Requirement->TargetValue;
    // Overwrites a time that is still pending, so levels that follow each other closely can be
    // announced together.
    fireOnLevelUpAt = Time::Now() + 0.5;
    CDebug::Log("[PlayerManager].activateOnLevelUp");
    // Raised before the experience is taken: a CheckLevel that runs in answer to the change must
    // look at the following level, not at this one again.
    ++Save().Level;
    // With 130 experience and a target of 100, 30 remain towards the following level.
    AddCurrencyValue(CurrencyType::Exp, -target, CurrencySource::LevelUp);
    RewardFactory::FetchRewardFromList(level.Rewards);
    for (const std::shared_ptr<Reward>& reward : level.Rewards) AddToHistory(*reward);
    CDebug::Log("[PlayerManager].levelUp : Exp[", TotalExp(), "], Exp[", Exp(), "] : needed : ", target,
                ", Level : ", Level());
}

void PlayerManager::AddToHistory(const Reward& reward) {
    auto entry = std::ranges::find(_rewardHistory, reward.Type, &Reward::Type);
    if (entry == _rewardHistory.end()) {
        // The sum needs a reward object of its own. Adding up in the level's own reward would
        // change what that level gives.
        _rewardHistory.push_back(RewardFactory::CreateReward(reward.Type, "0"));
        // push_back can invalidate the iterator found above, so it is taken anew.
        entry = _rewardHistory.end() - 1;
        (*entry)->RewardValueInDouble = 0;
    }
    (*entry)->RewardValueInDouble += reward.RewardValueInDouble;
}

void PlayerManager::FireOnLevelUp() {
    CDebug::Log("[PlayerManager].fireOnLevelUp");
    // Cleared before the event, so that a level gained by a listener can set a new time without
    // losing it here.
    fireOnLevelUpAt.reset();
    const PlayerLevel* next = GetReadableLevel(Level() + 1);
    OnLevelUp(Level(), _rewardHistory, next && next->Requirement->MeetRequirement());
    // The entries stay in the list with an amount of 0. They are shared, so a listener that keeps
    // one sees its amount drop as well.
    for (const std::shared_ptr<Reward>& entry : _rewardHistory) entry->RewardValueInDouble = 0;
}
