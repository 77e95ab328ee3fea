/*
 * Shows lengths of time and dates, reads dates from content and checks periods against the game's
 * clock. Texts with a date go through ReadDateTime, which reports failure, or through
 * GetDateTimeFromString, which replaces it by the present. All "now" values come from ODateTime,
 * so its offsets count here as well. The class keeps no state.
 */
#include "core/util/TimeUtil.h"

#include <algorithm>
#include <cmath>

#include "core/engine/CDebug.h"
#include "core/util/NumberTexts.h"

namespace {

std::string TwoDigits(double value) {
    return FormatNumber(value, "00");
}

TimeSpan WholeSeconds(double seconds) {
    return TimeSpan::FromSeconds(std::trunc(seconds));
}

}  // namespace

std::string TimeUtil::TimeSpanToString(TimeSpan span, bool letters) {
    // Whole days hide the hours and minutes; the clock form is left for spans below one day.
    if (span.Days() > 0) return std::to_string(span.Days()) + (span.Days() == 1 ? " day" : " days");
    return Format(letters ? "{0:00}h{1:00}m{2:00}s" : "{0:00}:{1:00}:{2:00}", span.Hours(), span.Minutes(),
                  span.Seconds());
}

std::string TimeUtil::TimeSpanToShortString(TimeSpan span, bool letters) {
    double hours = std::trunc(span.TotalHours());
    std::string text;
    if (hours > 0) text += TwoDigits(hours) + (letters ? "h" : ":");
    // Without letters the minutes always appear, so 5 seconds read "00:05" and cannot be taken for
    // a bare number. With letters they also appear whenever there are hours.
    if (!letters || hours > 0 || span.Minutes() > 0)
        text += TwoDigits(span.Minutes()) + (letters ? "m" : ":");
    return text + TwoDigits(span.Seconds()) + (letters ? "s" : "");
}

std::string TimeUtil::SecondToString(double seconds, bool letters) {
    return TimeSpanToString(WholeSeconds(seconds), letters);
}

std::string TimeUtil::DoubleToTime(double seconds) {
    // Negative time, as from a countdown that has run out, shows as "00:00".
    TimeSpan span = WholeSeconds(std::max(seconds, 0.0));
    // Total minutes do not wrap at 60: two hours are "120:00".
    return TwoDigits(std::trunc(span.TotalMinutes())) + ":" + TwoDigits(span.Seconds());
}

std::string TimeUtil::TimeToHour(TimeSpan span, int fractionDigits) {
    return NumberTexts::DoubleToString(span.TotalHours(), fractionDigits, true);
}

std::string TimeUtil::TimeToHour(double seconds, int fractionDigits) {
    return NumberTexts::DoubleToString(seconds / 3600, fractionDigits, true);
}

std::string TimeUtil::ToDateString(int64_t unixMilliseconds, bool longForm) {
    return DateTime::FromUnixMilliseconds(unixMilliseconds)
        .ToString(longForm ? "dd/MM/yyyy HH:mm:ss" : "dd/MM/yyyy", Culture::Device());
}

// Shared by the parser and the error message, so the log names the form that was really expected.
static constexpr std::string_view DateInContent = "yyyyMMdd HH:mm:ss";

std::optional<DateTime> TimeUtil::ReadDateTime(std::string_view text) {
    return DateTime::Parse(text, DateInContent);
}

// Never fails towards the caller: a text of another form is logged and yields the present time.
// Whoever must tell that from a real date should call ReadDateTime.
DateTime TimeUtil::GetDateTimeFromString(std::string_view text) {
    if (auto date = ReadDateTime(text)) return *date;
    CDebug::LogError("Failed to parse time : ", text, ", exc : not of the form ", DateInContent);
    return ODateTime::Now();
}

bool TimeUtil::IsTimeValid(DateTime start, DateTime end) {
    // Read once, so both comparisons use the same moment. Both ends belong to the period, and an
    // end before the start makes it never valid.
    DateTime now = ODateTime::Now();
    return start <= now && now <= end;
}

int64_t TimeUtil::ConvertTimeToSecond(int days, int hours, int minutes, int seconds) {
    return int64_t(days) * 86400 + int64_t(hours) * 3600 + int64_t(minutes) * 60 + seconds;
}

std::array<int, 4> TimeUtil::ConvertSecondToTime(double seconds) {
    TimeSpan span = WholeSeconds(seconds);
    // The four parts add up to the whole: 90,061 seconds give 1 day, 1 hour, 1 minute and 1
    // second.
    return {span.Days(), span.Hours(), span.Minutes(), span.Seconds()};
}

int TimeUtil::CalcAge(DateTime birthDate, DateTime now) {
    // Pairs compare the month first and the day only within the same month. Someone born on 29
    // February therefore turns a year older on 1 March in common years.
    bool isBeforeBirthday = std::pair(now.Month(), now.Day()) < std::pair(birthDate.Month(), birthDate.Day());
    return now.Year() - birthDate.Year() - isBeforeBirthday;
}

std::string TimeUtil::GetExecTime(DateTime start) {
    // `start` must come from ODateTime::Now() too; the device's own time would bring the clock's
    // offsets into the result.
    return FormatNumber((ODateTime::Now() - start).TotalSeconds(), "f2");
}

void TimeUtil::BenchExec(const std::string& name, Action action) {
    // Capturing by reference suffices, because the other overload calls this lambda before it
    // returns.
    BenchExec(name, [&](Action done) {
        action();
        done();
    });
}

void TimeUtil::BenchExec(const std::string& name, const std::function<void(Action done)>& action) {
    // Nothing is logged until `done` is called, and each further call logs again, counted from the
    // same start.
    action([name = name.empty() ? "AnonymFunc" : name, start = ODateTime::Now()] {
        CDebug::LogWarning("EXEC[", name, "].TIME : ", GetExecTime(start));
    });
}
