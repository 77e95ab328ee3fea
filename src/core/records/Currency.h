#pragma once

#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"

struct PlayerSave;

// What a currency is. A new one is a value at the end of CurrencyType, its row in Currency.cpp, and what
// PlayerManager does when its amount changes; the compiler warns of those that are missing. Its amount is a
// field of PlayerSave, its icon a picture in content/atlases/atlas_main.json, its name a text in
// content/strings/. Where it is given away it needs a RewardType of the same name, see RewardFactory.
// UIPopupNotEnoughCurrency says where there is more of it.
struct Currency {
    const char* name = "";    // a key of the string tables; empty for those that no text speaks of
    const char* plural = "";  // empty when it is the same
    const char* icon = "";
    double PlayerSave::*amount = nullptr;  // what the player has to spend
    double PlayerSave::*shown = nullptr;   // what screens count towards; others count on from where they are
    bool isSpent = false;                  // nobody buys more for it than they can pay
    bool isPaidInStore = false;            // marks what costs real money

    static Currency Of(CurrencyType type);
    static CurrencyType OfReward(RewardType type);  // None for a reward that is no amount of a currency
};
