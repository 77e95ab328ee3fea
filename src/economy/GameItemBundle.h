#pragma once

#include "platform/base/Ref.h"

// An offer of several items at one price, for a while.
class GameItemBundle : public RefTarget {
public:
    bool completed = false;          // the player has it already
    bool isMeetRequirement = false;  // it may be offered
};
