/*
 * Pays out platinum keys through the player's currencies, and energy by adding to the save.
 */
#include "economy/rewards/CurrencyRewards.h"

#include "platform/text/Rounding.h"

double PlatinumKeyReward::GetReward(double multiplier) {
    // Rounded before multiplying: 1.4 times 3 gives 3 keys.
    double amount = RoundToInt(RewardValueInDouble) * multiplier;
    G::Player().AddCurrencyValue(CurrencyType::PlatinumKey, amount);
    return amount;
}

double EnergyReward::GetReward(double multiplier) {
    G::Player().Save().Energy += RewardValueInDouble * multiplier;
    return multiplier;
}
