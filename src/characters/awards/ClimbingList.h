#pragma once

#include "platform/tween/Tween.h"
#include "ui/widgets/VirtualizedGrid.h"

// A ranking in which one row can climb past others. It stands in its new order from the start; until the
// climb has ended, the rows concerned are shown where they come from.
class ClimbingList : public VirtualizedGrid {
public:
    CLASS(ClimbingList, VirtualizedGrid)

    void Show(int newCount);              // nobody climbs any more
    void PrepareClimb(int from, int to);  // indices; brings the new one into view
    Tween Climb(Seconds duration);
    int RowsPassed() const;
    SceneObject* Climber() const { return TileAt(target); }  // null while it is out of view

    Vector2 PositionOf(int index) const override;

private:
    float RowShownFor(int index) const;

    int target = -1;    // where the climber arrives; below 0 nobody climbs
    float climber = 0;  // the row that it has reached, and how much of the next one
    int start = 0;
};
