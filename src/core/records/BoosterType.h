#pragma once

#include "platform/reflect/Enum.h"

ENUM(BoosterType, timeFreeze, resetConveyorBeltItem, hintTorchlight, hintGoggle, hintSuperGoggle,
     objectProcessingSpeedUp, doubleCash, doubleScore, instantProcessing, lifes, randomBooster)
