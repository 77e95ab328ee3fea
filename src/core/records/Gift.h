#pragma once

#include "core/records/RewardType.h"

// Whether somebody may send this to a player: a gift takes nothing away, and leaves a purse that can be
// counted.
bool IsGift(RewardType type, double value);
