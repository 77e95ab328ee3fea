#pragma once

#include "platform/reflect/Enum.h"

// What a reward gives.
ENUM(RewardType, None, VivUziv, Key, Exp, Money, FreeKey, VotingTicket, PlatinumKey, Inventory, TimeTravel,
     FreeVivUziv, ActiveItem, MusicAlbum, Booster, Energy, Shard, UnlimitedBooster, Last)
