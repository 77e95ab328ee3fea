#pragma once

#include <memory>
#include <vector>

#include "core/records/CurrencyType.h"
#include "platform/base/Callback.h"

class Reward;

// A purchase with the game's own currency, to be queued with G::Data().AddTransaction.
class Transaction {
public:
    // `price` is added to the currency, so a charge is negative.
    Transaction(CurrencyType currency, double price, Action callback = {})
        : _currency(currency), _price(price), _callback(std::move(callback)) {}

    void AddReward(std::shared_ptr<Reward> reward) { _listReward.push_back(std::move(reward)); }
    void Processing() const;  // the player pays, and gets it

    CurrencyType Currency() const { return _currency; }
    double Price() const { return _price; }
    const std::vector<std::shared_ptr<Reward>>& Rewards() const { return _listReward; }
    const Action& OnProcessed() const { return _callback; }
    bool IsMereCharge() const { return _listReward.empty() && !_callback; }  // it brings nothing

private:
    CurrencyType _currency;
    double _price;
    Action _callback;
    std::vector<std::shared_ptr<Reward>> _listReward;
};
