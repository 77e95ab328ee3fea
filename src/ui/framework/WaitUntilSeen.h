#pragma once

#include "platform/routine/Routine.h"

// Ends once the player has had the screen in view for so long. Popups and the cover of a change of scenes
// hide it, and whoever is asked something may want to leave.
Routine WaitUntilSeen(Seconds time);
