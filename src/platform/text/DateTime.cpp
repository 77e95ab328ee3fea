/*
 * Converts between ticks and calendar dates with std::chrono. The whole days in the ticks, counted
 * from 0001-01-01, give the year, month, day and weekday; Midnight goes the other way. Results are
 * built through the constructor from ticks, which clamps them to the valid years.
 */
#include "platform/text/DateTime.h"

#include <chrono>
#include <stdexcept>

namespace chrono = std::chrono;

namespace {

constexpr chrono::sys_days firstDay = chrono::year(1) / 1 / 1;

chrono::sys_days DayOf(DateTime date) {
    return firstDay + chrono::days(date.ticks / TimeSpan::TicksPerDay);
}

chrono::year_month_day CalendarOf(DateTime date) {
    return DayOf(date);
}

DateTime Midnight(chrono::year_month_day date) {
    return DateTime((chrono::sys_days(date) - firstDay).count() * TimeSpan::TicksPerDay);
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    chrono::year_month_day date{chrono::year(year), chrono::month(unsigned(month)),
                                chrono::day(unsigned(day))};
    auto isBelow = [](int value, int limit) { return value >= 0 && value < limit; };
    // This has to come before Midnight: chrono would turn 30 February into a day in March without
    // complaint.
    if (year < 1 || year > 9999 || !date.ok() || !isBelow(hour, 24) || !isBelow(minute, 60) ||
        !isBelow(second, 60))
        throw std::out_of_range("there is no such date");
    *this = Midnight(date) + TimeSpan(hour, minute, second);
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
    // Keeps the product below within 64 bits.
    constexpr int64_t most = INT64_MAX / TimeSpan::TicksPerMillisecond;
    return UnixEpoch + TimeSpan(std::clamp(milliseconds, -most, most) * TimeSpan::TicksPerMillisecond);
}

// One tick before 1970 gives -1, not 0.
int64_t DateTime::ToUnixMilliseconds() const {
    // Counted from year 1, so that dates before 1970 round down as well.
    return ticks / TimeSpan::TicksPerMillisecond - UnixEpoch.ticks / TimeSpan::TicksPerMillisecond;
}

int DateTime::Year() const {
    return int(CalendarOf(*this).year());
}

int DateTime::Month() const {
    return int(unsigned(CalendarOf(*this).month()));
}

int DateTime::Day() const {
    return int(unsigned(CalendarOf(*this).day()));
}

int DateTime::DayOfWeek() const {
    return int(chrono::weekday(DayOf(*this)).c_encoding());
}

// The sum is made as a TimeSpan, since its ticks may be negative or past LastTick until the
// constructor clamps them.
DateTime DateTime::operator+(TimeSpan span) const {
    return DateTime((TimeSpan(ticks) + span).ticks);
}
