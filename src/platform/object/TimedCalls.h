#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "platform/base/Ref.h"
#include "platform/base/Seconds.h"

// Timers: calls that are made once after some game time, in a later frame than this one. They go on while
// their owner is inactive and are dropped when it is destroyed.
class TimedCalls {
public:
    static void Add(RefTarget* owner, std::string name, Seconds delay, std::function<void()> call);
    static void Cancel(RefTarget* owner, std::string_view name);  // all of this name

    static void RunDue();  // called by the update loop only
};
