#pragma once

#include <string>

#include "core/records/CurrencyType.h"

// Something that the player buys once with game currency, see PlayerManager.
class IPurchasable {
public:
    virtual ~IPurchasable() = default;

    virtual std::string Name() const = 0;
    virtual double Price() const = 0;
    virtual ::CurrencyType CurrencyType() const = 0;
    virtual bool Bought() const = 0;
    virtual void SetBought(bool bought) = 0;
    virtual void OnBuy() = 0;  // what follows from it
};
