#pragma once

#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"

// The names of the pictures that stand for currencies and rewards; "" when there is none.
const char* IconOf(CurrencyType type);
const char* IconOf(RewardType type);
