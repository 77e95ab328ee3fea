#pragma once

#include "platform/base/Event.h"
#include "platform/text/DateTime.h"

// The game's clock: the device's time in the zone in which the game began, plus two offsets, which are zero
// unless someone sets them. So whatever lasts or waits notices neither journeys nor summer time.
class ODateTime {
public:
    static DateTime Now();
    static constexpr DateTime Epoch = UnixEpoch;  // stands for a time that is not set
    static void SetHomeZone(TimeSpan offset);     // how far the present game is ahead of UTC

    static TimeSpan WrapTime();
    static void SetWrapTime(TimeSpan offset);
    static TimeSpan TimeDiff();  // online time minus the device's, once synchronised
    static void SetTimeDiff(TimeSpan offset);
    static bool IsSynced();

    static void sync(DateTime online);
    static Event<>& OnTimeSynced();
    static Event<>& OnTimeSyncFailed();
};
