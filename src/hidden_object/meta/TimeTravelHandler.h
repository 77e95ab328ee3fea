#pragma once

#include "core/engine/EventItem.h"

// Lets the active items for time travel take effect: their events tell when one begins and ends.
class TimeTravelHandler : public RefTarget {
public:
    TimeTravelHandler();

private:
    void OnEventCalled(EventItem& item);
};
