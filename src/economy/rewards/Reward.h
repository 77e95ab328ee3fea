#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/records/RewardType.h"
#include "core/records/db/EconomyRows.h"

class Reward;
using RewardList = std::vector<std::shared_ptr<Reward>>;

// One gift to the player. Each type has a class of its own, which knows how to give it; RewardFactory makes
// them.
class Reward {
public:
    Reward(RewardType type, std::string value, double quantity = 1);
    virtual ~Reward() = default;

    void FetchReward() { FetchReward(RewardQuantity); }
    // Gives it, unless it was given already or its rule does not hold.
    void FetchReward(double multiplier);
    void Reset();  // it can be given again

    virtual std::string ToString() const;
    virtual double RewardDescValue() const { return RewardValueInDouble; }  // both for screens
    virtual std::string RewardDescLabel() const { return RewardValue; }
    virtual void RefreshReward();

    RewardType Type;
    std::string Name;         // "VivUziv-50"
    std::string RewardName;   // given by its template
    std::string RewardValue;  // an amount, or which booster, album, ...
    double RewardValueInDouble = 0;
    double RewardQuantity;
    double CurrentRewardValue = 0;  // all that was given so far
    double LastMultiplier;
    bool OneTimeReward = false;
    bool Rewarded = false;  // and cannot be given again
    std::string AvailabilityRuleId;
    ::RewardCategory RewardCategory = ::RewardCategory::None;

protected:
    static constexpr double NotGiven = -1;
    virtual double GetReward(double multiplier);  // how much was given, or NotGiven
};
