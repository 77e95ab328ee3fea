#pragma once

#include "economy/player/PlayerManager.h"
#include "economy/rewards/Reward.h"
#include "platform/text/ParseNumber.h"

// A reward whose value is a number: an amount, or the ID of what it gives.
class NumberReward : public Reward {
protected:
    NumberReward(RewardType type, const std::string& value, double quantity) : Reward(type, value, quantity) {
        RewardValueInDouble = ParseDouble(RewardValue, Culture::Invariant()).value_or(0);
    }
};

template <RewardType type>
class NumberRewardOf : public NumberReward {
public:
    explicit NumberRewardOf(const std::string& value, double quantity = 1)
        : NumberReward(type, value, quantity) {}
};

// An amount of a currency: the value, as many times as the multiplier says.
template <RewardType type, CurrencyType currency>
class CurrencyReward : public NumberRewardOf<type> {
    using NumberRewardOf<type>::NumberRewardOf;
    double GetReward(double multiplier) override {
        double amount = this->RewardValueInDouble * multiplier;
        G::Player().AddCurrencyValue(currency, amount);
        return amount;
    }
};

using VivUzivReward = CurrencyReward<RewardType::VivUziv, CurrencyType::Vivuziv>;
using KeyReward = CurrencyReward<RewardType::Key, CurrencyType::Key>;
using ExpReward = CurrencyReward<RewardType::Exp, CurrencyType::Exp>;
using MoneyReward = CurrencyReward<RewardType::Money, CurrencyType::Money>;
using FreeKeyReward = CurrencyReward<RewardType::FreeKey, CurrencyType::FreeKey>;
using FreeVivUzivReward = CurrencyReward<RewardType::FreeVivUziv, CurrencyType::FreeVivuziv>;

class PlatinumKeyReward : public NumberRewardOf<RewardType::PlatinumKey> {
    using NumberRewardOf::NumberRewardOf;
    double GetReward(double multiplier) override;  // only whole keys are multiplied
};

// Energy is written straight to the save, which raises no event.
class EnergyReward : public NumberRewardOf<RewardType::Energy> {
    using NumberRewardOf::NumberRewardOf;
    double GetReward(double multiplier) override;
};
