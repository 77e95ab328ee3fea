/*
 * Writes the player's two balances into the given texts.
 */
#include "economy/player/Purse.h"

#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Format.h"
#include "platform/ui/Text.h"

void ShowPurse(Text* money, Text* vivuziv) {
    // The part still running up is held back: 500 with 120 missing shows 380.
    double shown = G::Player().Money() - G::Currency().Missing(CurrencyType::Money);
    money->SetText(FormatNumber(shown, "n0"));
    vivuziv->SetText(FormatNumber(G::Player().VivUziv(), "n0"));
}
