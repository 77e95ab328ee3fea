#pragma once

#include "economy/rewards/Reward.h"
#include "platform/draw/Sprite.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"

// How a reward is shown, the same on all screens.

// How much the player gets. Where the value names a thing (a booster, a ticket, an album...), it is how many.
double ShownAmount(const Reward& reward);  // minutes of what works for a while
// "1,500"; "30m" for a booster without limit
std::string ShownAmountText(const Reward& reward, std::string_view format = "n0");
std::shared_ptr<Sprite> ShownPicture(const Reward& reward);  // null when it has none: hide the icon then
std::string ShownName(const Reward& reward);                 // empty for what everybody knows, like money

// Counts the label up to it, from nothing.
Tween CountUp(Text* label, const Reward& reward, Action onComplete = {}, Seconds duration = 1_s);

// The part of the status bar that holds such things, for those that fly there; null while there is no bar.
SceneObject* PlaceInStatusBar(RewardType type);
// Shrinks it, moves it there and lets it fade; without a place it fades where it is. Takes a second.
void FlyAway(CanvasGroup* item, SceneObject* place);
// The item appears after the delay, growing beyond its size and back.
void PopOut(SceneObject* item, Seconds delay);
