/*
 * Finds rewards that player levels have brought but no screen has told of yet, and fills a row of
 * items with them. What is pending lives in the levels' own rewards, as a CurrentRewardValue other
 * than 0. Show merges those by name, resets them and hands the sums to the items.
 */
#include "economy/player/LevelRewards.h"

#include <algorithm>

#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"

REGISTER_CLASS(LevelRewards)

// The same from two levels is one, and more of it.
static void AddTo(RewardList& told, const Reward& reward) {
    // One of a name from level 2 and two from level 3 become a single entry of 3. The entry is a
    // reward of its own, so adding to it leaves the level's quantity as it was.
    auto same = std::ranges::find(told, reward.Name, &Reward::Name);
    if (same != told.end())
        (*same)->RewardQuantity += reward.RewardQuantity;
    else
        told.push_back(RewardFactory::CreateReward(reward.Type, reward.RewardValue, reward.RewardQuantity));
}

bool LevelRewards::AreWaiting() {
    return std::ranges::any_of(G::Player().PlayerLevels, [](const auto& level) {
        return std::ranges::any_of(level->Rewards,
                                   [](const auto& reward) { return reward->CurrentRewardValue > 0; });
    });
}

void LevelRewards::Show(int level) {
    RewardList told;
    for (const auto& reached : G::Player().PlayerLevels)
        for (const std::shared_ptr<Reward>& reward : reached->Rewards) {
            if (reached->ID() > level || reward->CurrentRewardValue == 0) continue;
            AddTo(told, *reward);
            reward->Reset();
        }
    for (size_t i = 0; i < items.size(); ++i) {
        // With 2 rewards and 4 items, the last two items are hidden.
        items[i]->object->SetActive(i < told.size());
        if (i < told.size()) items[i]->InitWithReward(told[i], false);
    }
}
