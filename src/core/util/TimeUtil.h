#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/util/ODateTime.h"
#include "platform/base/Callback.h"

// Dates and lengths of time, as texts and as numbers. Part of Util and GameUtil.
class TimeUtil {
public:
    // "1 day", "2 days"; below one day "01h05m03s" with letters, "01:05:03" without.
    static std::string TimeSpanToString(TimeSpan span, bool letters = false);
    // "26h03m04s", "02m05s", "05s" with letters; "26:03:04", "02:05", "00:05" without.
    static std::string TimeSpanToShortString(TimeSpan span, bool letters = false);
    static std::string SecondToString(double seconds, bool letters = false);  // as TimeSpanToString
    static std::string DoubleToTime(double seconds);                          // "02:05", "100:00"
    static std::string TimeToHour(TimeSpan span, int fractionDigits);         // "1.5"
    static std::string TimeToHour(double seconds, int fractionDigits);

    static std::string GetTimerStampMMSS(int seconds) { return DoubleToTime(seconds); }
    // With the date's separators as the device writes them: "10/05/2024 12:00:00", or the date alone.
    static std::string ToDateString(int64_t unixMilliseconds, bool longForm);

    // Reads "20240510 12:00:00", as content writes dates; none for any other text.
    static std::optional<DateTime> ReadDateTime(std::string_view text);
    // The same, but any other text gives the present time, with an error in the log.
    static DateTime GetDateTimeFromString(std::string_view text);
    static bool IsTimeValid(DateTime start, DateTime end);  // whether it is now; both ends belong to it

    static int64_t ConvertTimeToSecond(int days, int hours, int minutes, int seconds);
    static std::array<int, 4> ConvertSecondToTime(double seconds);            // days, hours, minutes, seconds
    static int CalcAge(DateTime birthDate, DateTime now = ODateTime::Now());  // in whole years

    static std::string GetExecTime(DateTime start);  // the seconds since then, "0.25", for log lines
    static void BenchExec(const std::string& name, Action action);  // logs how long it took
    // For what ends later: `action` gets a callback to call then.
    static void BenchExec(const std::string& name, const std::function<void(Action done)>& action);
};
