#pragma once

#include "platform/reflect/Enum.h"

// What a reward gives. Saved games hold the numbers: a new one belongs before Last, and none may move.
ENUM(RewardType, None, VivUziv, Key, Exp, Money, FreeKey, VotingTicket, PlatinumKey, Inventory, TimeTravel,
     FreeVivUziv, ActiveItem, MusicAlbum, Booster, Energy, Shard, UnlimitedBooster, Last)
