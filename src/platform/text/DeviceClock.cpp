/*
 * Tells the time by the system's clock and zone, unless a time or an offset was set. UtcNow and
 * ToLocal look at those settings, and the other readings build on them. After Set or Advance the
 * clock stands still until the next such call.
 */
#include "platform/text/DeviceClock.h"

#include <chrono>
#include <ctime>
#include <optional>

#include "platform/base/PerGame.h"

namespace {

struct DeviceClockState {
    std::optional<DateTime> utc;     // while a test holds the clock
    std::optional<TimeSpan> offset;  // while a test has chosen a time zone
};

PerGame<DeviceClockState> deviceClockState;

}  // namespace

DateTime DeviceClock::Now() {
    return ToLocal(UtcNow());
}

DateTime DeviceClock::UtcNow() {
    if (deviceClockState->utc) return *deviceClockState->utc;
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;
    auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return UnixEpoch + TimeSpan(std::chrono::duration_cast<Ticks>(sinceEpoch).count());
}

int64_t DeviceClock::UnixMilliseconds() {
    return UtcNow().ToUnixMilliseconds();
}

DateTime DeviceClock::ToLocal(DateTime utc) {
    if (deviceClockState->offset) return utc + *deviceClockState->offset;
    std::time_t seconds = (utc - UnixEpoch).ticks / TimeSpan::TicksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    // tm_gmtoff is in seconds east of UTC and includes daylight saving time at that moment.
    return utc + TimeSpan(local.tm_gmtoff * TimeSpan::TicksPerSecond);
}

void DeviceClock::Set(DateTime local) {
    // The offset depends on the UTC time that is sought, so the local time first stands in for it.
    // At +2 hours, 12:00 gives the guess 10:00, and the next line corrects it if the offset
    // differs there.
    DateTime guess = local - (ToLocal(local) - local);
    deviceClockState->utc =
        guess + (local - ToLocal(guess));  // right also near a change to daylight saving time
}

void DeviceClock::Advance(TimeSpan span) {
    // Starts from the system's time if none is held yet, and holds the result.
    deviceClockState->utc = UtcNow() + span;
}

void DeviceClock::SetZoneOffset(TimeSpan offset) {
    deviceClockState->offset = offset;
}
