#pragma once

#include <array>
#include <functional>
#include <string>

#include "core/util/ODateTime.h"
#include "platform/base/Callback.h"

// Lengths of time as the player reads them, and sums with them. Part of GameUtil.
class TimeTexts {
public:
    // "1 day", "2 days"; below one day "01h05m03s" with letters, "01:05:03" without.
    static std::string TimeSpanToString(TimeSpan span, bool letters = false);
    // "26h03m04s", "02m05s", "05s" with letters; "26:03:04", "02:05", "00:05" without.
    static std::string TimeSpanToShortString(TimeSpan span, bool letters = false);
    static std::string SecondToString(double seconds, bool letters = false);  // as TimeSpanToString
    static std::string DoubleToTime(double seconds);                          // "02:05"
    static std::string TimeToHour(TimeSpan span, int fractionDigits);         // "1.5"
    static std::string TimeToHour(double seconds, int fractionDigits);

    static int64_t ConvertTimeToSecond(int days, int hours, int minutes, int seconds);
    static std::array<int, 4> ConvertSecondToTime(double seconds);            // days, hours, minutes, seconds
    static int CalcAge(DateTime birthDate, DateTime now = ODateTime::Now());  // in whole years

    static std::string GetExecTime(DateTime start);  // the seconds since then, "0.25", for log lines
    static void BenchExec(const std::string& name, Action action);  // logs how long it took
    // For what ends later: `action` gets a callback to call then.
    static void BenchExec(const std::string& name, const std::function<void(Action done)>& action);
};
