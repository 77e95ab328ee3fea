#pragma once

#include "platform/base/Callback.h"
#include "platform/reflect/Class.h"
#include "platform/reflect/Variant.h"

// One event on its way through EventQueueEngine.
struct EventItem {
    const ClassInfo* EventType = nullptr;  // whose event it is; null for everybody's
    std::string EventName;
    Variants EventParams;
    Action EventCallBack;  // for the handlers; the queue never calls it
    bool Done = true;      // while false, the event is delivered again every few seconds

    std::string ToString() const;
};
using EventItemPtr = std::shared_ptr<EventItem>;
