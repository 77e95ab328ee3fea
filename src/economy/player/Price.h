#pragma once

#include <string>

#include "core/records/CurrencyType.h"
#include "platform/reflect/Enum.h"

ENUM(PurchaseState, none, failed, success, insufficientFund)

// What something costs in one currency.
struct Price {
    Price(::CurrencyType currencyType, double price) : CurrencyType(currencyType), Value(price) {}

    bool InsufficientCurrency() const;  // the player has too little
    void ProceedPurchasing() const;     // takes it, without asking whether there is enough
    std::string ToString() const;

    ::CurrencyType CurrencyType;
    double Value;
    PurchaseState state = PurchaseState::none;  // of the last try to buy something at this price
};
