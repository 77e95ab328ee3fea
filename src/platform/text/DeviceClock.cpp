#include "platform/text/DeviceClock.h"

#include <chrono>
#include <ctime>
#include <optional>

#include "platform/base/PerGame.h"

namespace {

struct State {
    std::optional<DateTime> utc;     // while a test holds the clock
    std::optional<TimeSpan> offset;  // while a test has chosen a time zone
};

PerGame<State> state;

}  // namespace

DateTime DeviceClock::Now() {
    return ToLocal(UtcNow());
}

DateTime DeviceClock::UtcNow() {
    if (state->utc) return *state->utc;
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;
    auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return UnixEpoch + TimeSpan(std::chrono::duration_cast<Ticks>(sinceEpoch).count());
}

int64_t DeviceClock::UnixMilliseconds() {
    return UtcNow().ToUnixMilliseconds();
}

DateTime DeviceClock::ToLocal(DateTime utc) {
    if (state->offset) return utc + *state->offset;
    std::time_t seconds = (utc - UnixEpoch).ticks / TimeSpan::TicksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return utc + TimeSpan(local.tm_gmtoff * TimeSpan::TicksPerSecond);
}

void DeviceClock::Set(DateTime local) {
    DateTime guess = local - (ToLocal(local) - local);
    state->utc = guess + (local - ToLocal(guess));  // right also near a change to summer time
}

void DeviceClock::Advance(TimeSpan span) {
    state->utc = UtcNow() + span;
}

void DeviceClock::SetZoneOffset(TimeSpan offset) {
    state->offset = offset;
}
