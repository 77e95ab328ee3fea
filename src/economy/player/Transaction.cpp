/*
 * Carries out a purchase: Processing adds the price to the currency, fetches the rewards one by
 * one and gives the payment back if there were rewards but none took effect. The callback is
 * called at the end in both cases.
 */
#include "economy/player/Transaction.h"

#include "core/engine/CDebug.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/Reward.h"

Transaction::Transaction(CurrencyType currency, double price, Action callback)
    : _currency(currency), _price(price), _callback(std::move(callback)) {}

void Transaction::AddReward(std::shared_ptr<Reward> reward) {
    _listReward.push_back(std::move(reward));
}

void Transaction::Processing() const {
    std::string given;
    double before = G::Player().GetCurrencyValue(_currency);
    G::Player().AddCurrencyValue(_currency, _price);
    // Measured from the balance instead of taken from the price, so that a refund matches what
    // really left: 100 before and 70 after make 30.
    double paid = before - G::Player().GetCurrencyValue(_currency);
    // Without rewards nothing can fail, so a mere charge is never given back.
    bool isGiven = _listReward.empty();
    for (const std::shared_ptr<Reward>& reward : _listReward) {
        given += "[" + ToText(reward->Type) + "," + ToText(reward->RewardValueInDouble) + "]";
        double formerly = reward->CurrentRewardValue;
        // The player has paid: one that fails must not take the others with it.
        Guarded("a bought reward", [&] { reward->FetchReward(); });
        // A changed CurrentRewardValue is the sign that a reward was given. One is enough to keep
        // the whole price.
        if (reward->CurrentRewardValue != formerly) isGiven = true;
    }
    if (!isGiven) {
        CDebug::LogError("[Transaction].Nothing was given, so the price goes back : ", given);
        G::Player().AddCurrencyValue(_currency, paid);
    }
    _callback();
    CDebug::Log("[Transaction].Processing = currency : [", _currency, "], value : [", _price,
                "], rewards : ", given);
}
