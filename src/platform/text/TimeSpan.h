#pragma once

#include <compare>
#include <cstdint>
#include <string>

// A length of calendar time, in ticks of 100 ns. For waits and animations there is Seconds.
struct TimeSpan {
    static constexpr int64_t TicksPerMillisecond = 10'000;
    static constexpr int64_t TicksPerSecond = 1'000 * TicksPerMillisecond;
    static constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
    static constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
    static constexpr int64_t TicksPerDay = 24 * TicksPerHour;

    int64_t ticks = 0;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : ticks(ticks) {}
    constexpr TimeSpan(int hours, int minutes, int seconds)
        : ticks(hours * TicksPerHour + minutes * TicksPerMinute + seconds * TicksPerSecond) {}
    // To the nearest whole millisecond, halves away from zero.
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    // The parts that together make up the span; all below 0 for a negative one.
    constexpr int Days() const { return int(ticks / TicksPerDay); }
    constexpr int Hours() const { return int(ticks / TicksPerHour % 24); }
    constexpr int Minutes() const { return int(ticks / TicksPerMinute % 60); }
    constexpr int Seconds() const { return int(ticks / TicksPerSecond % 60); }
    constexpr int Milliseconds() const { return int(ticks / TicksPerMillisecond % 1000); }

    // The whole span in one unit.
    constexpr double TotalDays() const { return double(ticks) / TicksPerDay; }
    constexpr double TotalHours() const { return double(ticks) / TicksPerHour; }
    constexpr double TotalMinutes() const { return double(ticks) / TicksPerMinute; }
    constexpr double TotalSeconds() const { return double(ticks) / TicksPerSecond; }
    constexpr double TotalMilliseconds() const { return double(ticks) / TicksPerMillisecond; }

    constexpr auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator+(TimeSpan other) const;  // sums out of range stay at the end of the range
    TimeSpan operator-(TimeSpan other) const;
    TimeSpan operator-() const { return TimeSpan() - *this; }

    std::string ToString() const;  // "01:30:00", "2.01:30:00", "00:00:01.5000000"
};
