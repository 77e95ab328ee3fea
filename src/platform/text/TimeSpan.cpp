/*
 * Builds, adds and writes time spans, keeping results within the 64-bit tick range instead of
 * letting them wrap around.
 */
#include "platform/text/TimeSpan.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

TimeSpan TimeSpan::FromSeconds(double seconds) {
    // The most milliseconds that can be multiplied into ticks without overflow; longer spans end
    // there.
    constexpr double most = double(INT64_MAX / TicksPerMillisecond);
    if (std::isnan(seconds)) return TimeSpan();
    return TimeSpan(int64_t(std::clamp(std::round(seconds * 1000), -most, most)) * TicksPerMillisecond);
}

TimeSpan TimeSpan::operator+(TimeSpan other) const {
    int64_t sum;
    // A sum overflows only when both sides have the same sign, so the sign of one tells which end
    // was passed.
    if (__builtin_add_overflow(ticks, other.ticks, &sum)) sum = ticks < 0 ? INT64_MIN : INT64_MAX;
    return TimeSpan(sum);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
    int64_t difference;
    // A difference overflows only when the signs differ, so the left side decides. Zero minus the
    // lowest span gives the highest one.
    if (__builtin_sub_overflow(ticks, other.ticks, &difference))
        difference = ticks < 0 ? INT64_MIN : INT64_MAX;
    return TimeSpan(difference);
}

std::string TimeSpan::ToString() const {
    // Each part loses its sign by itself, since the lowest tick count has no positive counterpart.
    // The sign is written once, in front: -90 minutes gives "-01:30:00".
    auto part = [](int value) { return std::abs(value); };
    char text[64];
    std::string all = ticks < 0 ? "-" : "";
    if (Days() != 0) all += std::to_string(part(Days())) + ".";
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", part(Hours()), part(Minutes()), part(Seconds()));
    all += text;
    // The ticks left over are seven decimals of a second: 5,000,000 gives ".5000000".
    if (int fraction = part(int(ticks % TicksPerSecond))) {
        std::snprintf(text, sizeof text, ".%07d", fraction);
        all += text;
    }
    return all;
}
