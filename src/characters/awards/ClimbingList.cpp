/*
 * Moves one row up a list that already has its new order: PrepareClimb sets the climber at its
 * start, Climb tweens it to the target, and PositionOf shifts the rows meanwhile.
 */
#include "characters/awards/ClimbingList.h"

#include <algorithm>
#include <cmath>

REGISTER_CLASS(ClimbingList)

void ClimbingList::Show(int newCount) {
    target = -1;
    Super::Show(newCount);
}

void ClimbingList::PrepareClimb(int from, int to) {
    target = -1;
    ScrollTo(to);
    // From far below it would be too fast to be seen.
    start = std::min(from, FirstBelowView());
    climber = float(start);
    target = to;
}

Tween ClimbingList::Climb(Seconds duration) {
    auto get = [this] { return double(climber); };
    auto set = [this](double row) { climber = float(row); };
    return TweenTo(this, get, set, target, duration).SetEase(Ease::InOutSine);
}

int ClimbingList::RowsPassed() const {
    // Rounds to the nearest row: started at 10 and now at 7.4, it gives floor(3.1), so 3.
    return int(std::floor(float(start) - climber + 0.5f));
}

Vector2 ClimbingList::PositionOf(int index) const {
    Vector2 shown = Super::PositionOf(index);
    shown.y -= (RowShownFor(index) - float(index)) * RowHeight();
    return shown;
}

// Each row gives way while the climber passes it.
float ClimbingList::RowShownFor(int index) const {
    if (target < 0 || index < target) return float(index);
    if (index == target) return climber;
    // Row 5 is drawn at 4 while the climber is at 5, at 4.5 when it is at 4.5, and at 5 once it
    // reaches 4.
    float way = std::clamp(float(index) - climber, 0.f, 1.f);
    return float(index) - 1 + way * way * (3 - 2 * way);
}
