/*
 * Turns lengths of time into texts and numbers, and measures how long actions take. Most methods
 * that take seconds as a double drop the fraction through WholeSeconds first, while TimeToHour
 * keeps it and leaves the decimals to NumberTexts. Only the measuring and the default of CalcAge
 * read the game's clock.
 */
#include "core/util/TimeTexts.h"

#include <cmath>

#include "core/engine/CDebug.h"
#include "core/util/NumberTexts.h"

namespace {

std::string TwoDigits(double value) {
    return FormatNumber(value, "00");
}

// Cuts towards zero, so 5.9 seconds count as 5 and a countdown never shows more than is left.
TimeSpan WholeSeconds(double seconds) {
    return TimeSpan::FromSeconds(std::trunc(seconds));
}

}  // namespace

std::string TimeTexts::TimeSpanToString(TimeSpan span, bool letters) {
    // From one day on the rest is dropped: 47 hours read "1 day".
    if (span.Days() > 0) return std::to_string(span.Days()) + (span.Days() == 1 ? " day" : " days");
    return Format(letters ? "{0:00}h{1:00}m{2:00}s" : "{0:00}:{1:00}:{2:00}", span.Hours(), span.Minutes(),
                  span.Seconds());
}

std::string TimeTexts::TimeSpanToShortString(TimeSpan span, bool letters) {
    // Total hours, so that days are included: 1 day and 2 hours give 26.
    double hours = std::trunc(span.TotalHours());
    std::string text;
    if (hours > 0) text += TwoDigits(hours) + (letters ? "h" : ":");
    // With letters the minutes go only when no hours stand before them: 3605 seconds read
    // "01h00m05s", but 5 seconds "05s".
    if (!letters || hours > 0 || span.Minutes() > 0)
        text += TwoDigits(span.Minutes()) + (letters ? "m" : ":");
    return text + TwoDigits(span.Seconds()) + (letters ? "s" : "");
}

std::string TimeTexts::SecondToString(double seconds, bool letters) {
    return TimeSpanToString(WholeSeconds(seconds), letters);
}

std::string TimeTexts::DoubleToTime(double seconds) {
    TimeSpan span = WholeSeconds(seconds);
    // Hours run on in the minutes: 3725 seconds read "62:05".
    return TwoDigits(std::trunc(span.TotalMinutes())) + ":" + TwoDigits(span.Seconds());
}

std::string TimeTexts::TimeToHour(TimeSpan span, int fractionDigits) {
    return NumberTexts::DoubleToString(span.TotalHours(), fractionDigits, true);
}

std::string TimeTexts::TimeToHour(double seconds, int fractionDigits) {
    return NumberTexts::DoubleToString(seconds / 3600, fractionDigits, true);
}

int64_t TimeTexts::ConvertTimeToSecond(int days, int hours, int minutes, int seconds) {
    // Widened before multiplying, since 25,000 days are already 2,160,000,000 seconds, more than
    // an int holds.
    return int64_t(days) * 86400 + int64_t(hours) * 3600 + int64_t(minutes) * 60 + seconds;
}

std::array<int, 4> TimeTexts::ConvertSecondToTime(double seconds) {
    TimeSpan span = WholeSeconds(seconds);
    return {span.Days(), span.Hours(), span.Minutes(), span.Seconds()};
}

int TimeTexts::CalcAge(DateTime birthDate, DateTime now) {
    bool isBeforeBirthday = std::pair(now.Month(), now.Day()) < std::pair(birthDate.Month(), birthDate.Day());
    // The flag counts as 1, so the day before the twentieth birthday gives 20 - 1 = 19.
    return now.Year() - birthDate.Year() - isBeforeBirthday;
}

std::string TimeTexts::GetExecTime(DateTime start) {
    return FormatNumber((ODateTime::Now() - start).TotalSeconds(), "f2");
}

void TimeTexts::BenchExec(const std::string& name, Action action) {
    BenchExec(name, [&](Action done) {
        action();
        done();
    });
}

void TimeTexts::BenchExec(const std::string& name, const std::function<void(Action done)>& action) {
    // The callback holds its own copy of the name, as it may be called after this method has
    // returned. The start is taken before `action` runs.
    action([name = name.empty() ? "AnonymFunc" : name, start = ODateTime::Now()] {
        CDebug::LogWarning("EXEC[", name, "].TIME : ", GetExecTime(start));
    });
}
