#pragma once

#include <string>
#include <string_view>

#include "core/util/ODateTime.h"

// Dates and times in texts, and windows of time in the game's database. Part of Util.
class DateUtil {
public:
    static std::string GetTimerStampMMSS(int seconds);  // "01:15", "100:00"
    // With the date's separators as the device writes them: "10/05/2024 12:00:00", or the date alone.
    static std::string ToDateString(int64_t unixMilliseconds, bool longForm);

    // Reads "20240510 12:00:00". Any other text gives the present time, with an error in the log.
    static DateTime GetDateTimeFromString(std::string_view text);
    static bool IsTimeValid(DateTime start, DateTime end);  // whether it is now; both ends belong to it
};
