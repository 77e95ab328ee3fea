#pragma once

#include "economy/rewards/Reward.h"

// Some boosters. The value names their type; "randomBooster" draws one now, for good.
class BoosterReward : public Reward {
public:
    explicit BoosterReward(const std::string& value, double quantity = 1);

protected:
    double GetReward(double multiplier) override;
};

// A booster that is not used up for some seconds from now on, whatever was left of such a time before. The
// quantity is the seconds. "randomBooster" and "randomBoosterHO", which leaves out what is of little use in a
// level, draw one now, for good.
class UnlimitedBoosterReward : public Reward {
public:
    explicit UnlimitedBoosterReward(const std::string& value, double quantity = 1);

protected:
    double GetReward(double multiplier) override;
};
