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
    Transaction(CurrencyType currency, double price, Action callback = {});

    void AddReward(std::shared_ptr<Reward> reward);
    // A price whose rewards all fail is given back.
    void Processing() const;

    CurrencyType Currency() const { return _currency; }
    double Price() const { return _price; }
    bool IsMereCharge() const { return _listReward.empty() && !_callback; }  // it brings nothing

private:
    CurrencyType _currency;
    double _price;
    Action _callback;
    std::vector<std::shared_ptr<Reward>> _listReward;
};
