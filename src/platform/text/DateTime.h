#pragma once

#include <algorithm>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/text/Culture.h"
#include "platform/text/TimeSpan.h"

// A date with its time of day: ticks of 100 ns since 0001-01-01, without a time zone. It always lies in the
// years 1 to 9999; sums that would leave them stop at the end. The present time comes from DeviceClock.
struct DateTime {
    static constexpr int64_t LastTick = 3'155'378'975'999'999'999;

    int64_t ticks = 0;

    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks) : ticks(std::clamp(ticks, int64_t(0), LastTick)) {}
    // Throws when there is no such date.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    static DateTime FromUnixMilliseconds(int64_t milliseconds);
    int64_t ToUnixMilliseconds() const;

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;                                                             // 0 is Sunday
    DateTime Date() const { return DateTime(ticks - ticks % TimeSpan::TicksPerDay); }  // midnight
    TimeSpan TimeOfDay() const { return TimeSpan(ticks % TimeSpan::TicksPerDay); }
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }

    constexpr auto operator<=>(const DateTime&) const = default;
    TimeSpan operator-(DateTime other) const { return TimeSpan(ticks - other.ticks); }
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    // These round to the nearest whole millisecond, halves away from zero.
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }

    // Formats are made of yyyy MM dd HH mm ss fff, ddd and MMM (English names); "/" and ":" are the culture's
    // separators, and text in '...' stays. "R" is the form of HTTP headers: Fri, 10 May 2024 12:00:00 GMT.
    static constexpr std::string_view DefaultFormat = "dd/MM/yyyy HH:mm:ss";
    std::string ToString(std::string_view format = DefaultFormat,
                         const Culture& culture = Culture::Invariant()) const;
    // None unless the text has exactly this form.
    static std::optional<DateTime> Parse(std::string_view text, std::string_view format,
                                         const Culture& culture = Culture::Invariant());
};

inline constexpr DateTime UnixEpoch{621355968000000000};
