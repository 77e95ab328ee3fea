#pragma once

#include "platform/text/DateTime.h"

// The wall clock: date and time as the device shows them. Independent of the frame loop's clocks in
// base/Time.h.
class DeviceClock {
public:
    static DateTime Now();  // local time
    static DateTime UtcNow();
    static int64_t UnixMilliseconds();
    static DateTime ToLocal(DateTime utc);  // with the daylight saving time of that day

    // For tests: from then on the clock stands still until it is set or advanced again.
    static void Set(DateTime local);
    static void Advance(TimeSpan span);
    static void SetZoneOffset(TimeSpan offset);  // moves the local time, not UTC
};
