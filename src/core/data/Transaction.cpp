/*
 * Carries out a purchase: the currency change first, then the rewards in the order they were
 * added, then the callback.
 */
#include "core/data/Transaction.h"

#include "core/engine/CDebug.h"
#include "core/engine/G.h"
#include "economy/PlayerManager.h"
#include "economy/Reward.h"

Transaction::Transaction(CurrencyType currency, double price, Action callback)
    : currency(currency), price(price), callback(std::move(callback)) {}

void Transaction::AddReward(std::shared_ptr<Reward> reward) {
    rewards.push_back(std::move(reward));
}

// Nothing is used up here, so each call changes the currency and gives the rewards again.
void Transaction::Processing() const {
    std::string given;
    G::Player().AddCurrencyValue(currency, price);
    for (const std::shared_ptr<Reward>& reward : rewards) {
        // Noted before the attempt, so the log also lists a reward that fails.
        given += "[" + ToText(reward->Type) + "," + ToText(reward->RewardValueInDouble) + "]";
        // The player has paid: one that fails must not take the others with it.
        Guarded("a bought reward", [&] { reward->FetchReward(); });
    }
    callback();
    CDebug::Log("[Transaction].Processing = currency : [", currency, "], value : [", price,
                "], rewards : ", given);
}
