#pragma once

#include "core/records/CurrencyType.h"
#include "economy/rewards/Reward.h"

// Makes rewards, and gives many together.
struct RewardFactory {
    static std::shared_ptr<Reward> CreateReward(RewardType type, const std::string& value,
                                                double quantity = 1);
    static std::shared_ptr<Reward> CreateReward(RewardType type, double value);
    // What others send to the player. It gives nothing when it would take something away.
    static std::shared_ptr<Reward> CreateGift(RewardType type, double value);
    // Null for currencies that are no reward.
    static std::shared_ptr<Reward> CreateReward(CurrencyType type, double value);

    // One for each row with this ID in the table of reward templates.
    static RewardList CreateRewardFromTemplate(const std::string& templateId, bool oneTimeReward = true);
    static void FetchRewardFromTemplate(const std::string& templateId);
    static void FetchRewardFromList(const RewardList& rewards);  // each with its own quantity
};
