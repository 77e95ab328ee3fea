/*
 * Works out the balances to display and whether a price can be paid.
 */
#include "economy/player/CurrencyBalance.h"

#include <cmath>

#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"
#include "platform/ui/Text.h"

double DisplayedBalance(CurrencyType type) {
    // Rounds down, so 75.7 shows as 75. The small addition keeps a sum like 2.9999999, a whole
    // number but for floating-point error, from showing as 2.
    return std::floor(G::Player().GetCurrencyValue(type) - G::Currency().Missing(type) + 1e-6);
}

bool CanPay(CurrencyType type, double price) {
    if (!G::Player().InsufficientCurrency(type, price)) return true;
    G::Popup()->ShowNotEnoughCurrencyPopup(type);
    return false;
}

void ShowBalances(Text* money, Text* vivuziv) {
    money->SetText(FormatNumber(DisplayedBalance(CurrencyType::Money), "n0"));
    vivuziv->SetText(FormatNumber(DisplayedBalance(CurrencyType::Vivuziv), "n0"));
}
