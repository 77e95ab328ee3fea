/*
 * Converts between the player's local time and the game's clock by exchanging the device's zone
 * offset for the home zone's; without a home zone, dates pass unchanged.
 */
#include "core/util/Calendar.h"

#include <optional>

#include "core/util/ODateTime.h"
#include "platform/base/PerGame.h"
#include "platform/text/DeviceClock.h"

static PerGame<std::optional<TimeSpan>> homeZone;  // none before there is a game

DateTime Calendar::Now() {
    return DeviceClock::Now() + ODateTime::WrapTime() + ODateTime::TimeDiff();
}

DateTime Calendar::ToGameClock(DateTime date) {
    // With home at +1 h and the device at +3 h, 12:00 here is 10:00 in the game.
    return *homeZone ? date - Zone() + **homeZone : date;
}

DateTime Calendar::FromGameClock(DateTime time) {
    return *homeZone ? time - **homeZone + Zone() : time;
}

TimeSpan Calendar::Zone() {
    DateTime utc = DeviceClock::UtcNow();
    return DeviceClock::ToLocal(utc) - utc;
}

void Calendar::SetHomeZone(TimeSpan zone) {
    *homeZone = zone;
}
