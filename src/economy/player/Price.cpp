/*
 * Checks a price against the player's balance and charges it, both through G::Player().
 */
#include "economy/player/Price.h"

#include "core/engine/CDebug.h"
#include "economy/player/PlayerManager.h"

bool Price::InsufficientCurrency() const {
    return G::Player().InsufficientCurrency(CurrencyType, Value);
}

void Price::ProceedPurchasing() const {
    // Negated because the call adds: a price of 50 goes in as -50.
    G::Player().AddCurrencyValue(CurrencyType, -Value);
}

std::string Price::ToString() const {
    return CDebug::Join("{\"CurrencyType\":\"", CurrencyType, "\",\"Value\":", Value, ",\"Insufficient\":\"",
                        InsufficientCurrency(), "\"}");
}
