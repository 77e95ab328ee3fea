#pragma once

#include "core/records/CurrencyType.h"

class Text;

// As the player sees it while it is counted up. Levels earn fractions; what is shown can always be spent.
double DisplayedBalance(CurrencyType type);

// False when the player has less; then a popup says so, and leads to more.
bool CanPay(CurrencyType type, double price);

// Writes what the player has to spend. What has just come in still runs up: call it again at each
// `G::Currency().OnCurrencyChanged`.
void ShowBalances(Text* money, Text* vivuziv);
