#pragma once

#include "core/records/CurrencyType.h"

class Text;

// The balance as the player sees it while it counts up. Levels earn fractions; what is shown can always be
// spent.
double DisplayedBalance(CurrencyType type);

// False when the player has less; then a popup says so, and leads to more.
bool CanPay(CurrencyType type, double price);

// Writes both balances. What has just come in still counts up: call it again at each
// `G::Currency().OnCurrencyChanged`.
void ShowBalances(Text* money, Text* vivuziv);
