#pragma once

#include <optional>

#include "core/records/CurrencyType.h"
#include "platform/base/Callback.h"
#include "platform/text/DateTime.h"

// Rewarded ads for Vivuziv, money or lives: a few in a row, then each of them has a cooldown.

const char* AdRewardTemplate(CurrencyType currency);  // "" for others
// When the next one may be watched, past or future; none when no ad brings this. Begins the new day.
std::optional<DateTime> NextAdReadyAt(CurrencyType currency);
// Shows it and gives the reward, also when the asking screen has gone meanwhile. Tells the player when there
// is none.
void WatchAdFor(CurrencyType currency, Action onPaid = {}, const char* asker = "CurrencyAds");
