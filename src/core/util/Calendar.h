#pragma once

#include "platform/text/DateTime.h"

// The date and time where the player is, for whatever belongs to a day. The game's clock, ODateTime, stays
// behind in the time zone in which the game began: whatever lasts or waits notices neither journeys nor
// summer time.
class Calendar {
public:
    static DateTime Now();
    static DateTime ToGameClock(DateTime date);    // when it comes, or came, by ODateTime::Now
    static DateTime FromGameClock(DateTime time);  // to show it to the player

    static TimeSpan Zone();                  // how far the device's local time is ahead of UTC
    static void SetHomeZone(TimeSpan zone);  // the one in which the present game began
};
