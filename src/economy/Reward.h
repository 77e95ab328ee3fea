#pragma once

#include <string>

#include "core/records/RewardType.h"

// One gift to the player. Each type has a class of its own, which knows how to give it.
class Reward {
public:
    Reward(RewardType type, std::string value, double quantity = 1);
    virtual ~Reward() = default;

    void FetchReward() { FetchReward(RewardQuantity); }
    void FetchReward(double multiplier);  // a one-time reward is given only once

    RewardType Type;
    std::string RewardValue;
    double RewardValueInDouble = 0;
    double RewardQuantity;
    bool OneTimeReward = false;
    bool Rewarded = false;

protected:
    static constexpr double NotGiven = -1;
    virtual double GetReward(double multiplier);  // how much was given, or NotGiven
};
