#pragma once

#include "platform/base/Event.h"
#include "platform/text/DateTime.h"

// The game's clock: the device's time in the zone in which the game began (see Calendar), plus two offsets,
// which are zero unless someone sets them.
class ODateTime {
public:
    static DateTime Now();
    static constexpr DateTime Epoch = UnixEpoch;  // stands for a time that is not set

    static TimeSpan WrapTime();
    static void SetWrapTime(TimeSpan offset);
    static TimeSpan TimeDiff();  // online time minus the device's, once synchronised
    static void SetTimeDiff(TimeSpan offset);
    static bool IsSynced();

    static void sync(DateTime online);
    static Event<>& OnTimeSynced();
    static Event<>& OnTimeSyncFailed();
};
