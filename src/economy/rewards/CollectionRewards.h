#pragma once

#include "economy/rewards/CurrencyRewards.h"
#include "hidden_object/meta/ActiveItem.h"

// Things that the player collects. For the first four the value is an ID; who has no such thing gets nothing,
// and the reward still counts as given.

class VotingTicketReward : public NumberRewardOf<RewardType::VotingTicket> {
    using NumberRewardOf::NumberRewardOf;
    double GetReward(double multiplier) override;
};

class InventoryReward : public NumberRewardOf<RewardType::Inventory> {
    using NumberRewardOf::NumberRewardOf;
    double GetReward(double multiplier) override;
};

class MusicAlbumReward : public NumberRewardOf<RewardType::MusicAlbum> {
    using NumberRewardOf::NumberRewardOf;
    double GetReward(double multiplier) override;
};

class ActiveItemReward : public NumberRewardOf<RewardType::ActiveItem> {
public:
    using NumberRewardOf::NumberRewardOf;

    ActiveItem* Item() const;  // or null
    double RewardDescValue() const override { return LastMultiplier; }
    std::string RewardDescLabel() const override;

protected:
    double GetReward(double multiplier) override;

private:
    mutable Ref<ActiveItem> item;
};

// Seconds of travelling in time, which begin immediately. It counts how often it was given.
class TimeTravelReward : public NumberRewardOf<RewardType::TimeTravel> {
    using NumberRewardOf::NumberRewardOf;
    double GetReward(double multiplier) override;
};

// Shards of the current chapter. Their number is the quantity; the value says which one screens show.
class ShardReward : public Reward {
public:
    explicit ShardReward(const std::string& value, double quantity = 1)
        : Reward(RewardType::Shard, value, quantity) {
        RewardValueInDouble = quantity;
    }

protected:
    double GetReward(double multiplier) override;
};
