#pragma once

#include <vector>

#include "core/engine/EventItem.h"

class ActiveItem;

// Lets the active items for time travel take effect. While the core item is on, the player travels; the
// others lengthen it.
class TimeTravelHandler : public RefTarget {
public:
    TimeTravelHandler();

    void OnActiveItemInitialized();

    ActiveItem* CoreItem() const;    // null when the content has none
    std::vector<ActiveItem*> Items;  // the others, in the order of the database

    // Each item calls it in the same step, so that no save holds one that is used up without its effect.
    void OnItemChanged(ActiveItem& item, bool begins);

private:
    void OnEventCalled(EventItem& item);
};
