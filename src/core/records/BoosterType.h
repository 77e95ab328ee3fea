#pragma once

#include "platform/reflect/Enum.h"

// What helps in levels and is used up by them. A new one is a value at the end, its row in
// content/tables/Boosters.json, its name in content/strings/, and in ButtonBooster.cpp what a press on its
// button does; the compiler warns where that is missing. What works by itself asks
// G::BoosterManager().IsActive instead. Levels have their buttons in
// templates/Prefabs/GameModules/GameHiddenObject.json, the page before them has its slots in
// templates/GamesPage.json.
ENUM(BoosterType, timeFreeze, resetConveyorBeltItem, hintTorchlight, hintGoggle, hintSuperGoggle,
     objectProcessingSpeedUp, doubleCash, doubleScore, instantProcessing, lifes, randomBooster)
