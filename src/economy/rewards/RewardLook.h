#pragma once

#include "economy/rewards/Reward.h"
#include "platform/draw/Sprite.h"

// How a reward is shown, the same on all screens.

// How much the player gets. Where the value names a thing (a booster, a ticket, an album...), it is how many.
double ShownAmount(const Reward& reward);
std::string ShownAmountText(const Reward& reward);           // "1,500"; "30m" for a booster without limit
std::shared_ptr<Sprite> ShownPicture(const Reward& reward);  // none when it has none: hide the icon then
