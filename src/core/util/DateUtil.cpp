/*
 * Writes durations and dates as text, reads dates of one fixed form, and tests time windows
 * against the game's clock.
 */
#include "core/util/DateUtil.h"

#include <algorithm>
#include <cstdio>

#include "core/engine/CDebug.h"

std::string DateUtil::GetTimerStampMMSS(int seconds) {
    // An overdue countdown stays at "00:00" instead of showing minus signs.
    seconds = std::max(seconds, 0);
    char text[24];
    // Minutes don't turn into hours: 3725 seconds give "62:05".
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

std::string DateUtil::ToDateString(int64_t unixMilliseconds, bool longForm) {
    return DateTime::FromUnixMilliseconds(unixMilliseconds)
        .ToText(longForm ? "dd/MM/yyyy HH:mm:ss" : "dd/MM/yyyy", Culture::Device());
}

DateTime DateUtil::GetDateTimeFromString(std::string_view text) {
    constexpr std::string_view format = "yyyyMMdd HH:mm:ss";
    if (auto date = DateTime::Parse(text, format)) return *date;
    CDebug::LogError("Failed to parse time : ", text, ", exc : not of the form ", format);
    return ODateTime::Now();
}

bool DateUtil::IsTimeValid(DateTime start, DateTime end) {
    DateTime now = ODateTime::Now();
    // A window whose start lies after its end is never valid.
    return start <= now && now <= end;
}
