/*
 * Pins down the arithmetic and the text forms of DateTime and TimeSpan, and the clock that a test
 * can set. Dates and spans count the same ticks, ten million a second, dates from the start of
 * year 1. The clock test changes state outside itself and therefore finishes with
 * PerGameBase::EndAll.
 */
#include "platform/text/DateTime.h"

#include <gtest/gtest.h>

#include "platform/base/PerGame.h"
#include "platform/text/DeviceClock.h"

TEST(DateTime, CountsTicksFromYearOne) {
    EXPECT_EQ(DateTime(1, 1, 1).ticks, 0);
    EXPECT_EQ(DateTime(1970, 1, 1), UnixEpoch);
    // Results beyond either end of the range stop there instead of overflowing: here at LastTick,
    // below at 0 for INT64_MIN milliseconds.
    EXPECT_EQ(DateTime(9999, 12, 31, 23, 59, 59).AddSeconds(5).ticks, DateTime::LastTick);
    EXPECT_EQ(DateTime(2024, 2, 29).ToUnixMilliseconds(), 1709164800000);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(-1).ToString("yyyyMMdd HH:mm:ss.fff"), "19691231 23:59:59.999");
    EXPECT_EQ(DateTime::FromUnixMilliseconds(INT64_MIN).ticks, 0);
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(DateTime, AddsSecondsInWholeMilliseconds) {
    struct Case {
        double seconds;
        int64_t milliseconds;
    };
    // Halves go away from zero: 0.0005 s is half a millisecond and gives 1, its negative -1, while
    // 1234.4 milliseconds give 1234.
    const Case cases[] = {{0.0005, 1},    {-0.0005, -1}, {0.0004, 0},
                          {1.2344, 1234}, {90.6, 90600}, {-2, -2000}};
    for (const Case& c : cases)
        EXPECT_EQ(UnixEpoch.AddSeconds(c.seconds).ToUnixMilliseconds(), c.milliseconds) << c.seconds;
}

TEST(DateTime, WritesAndReadsEveryFormat) {
    Culture german{.dateSeparator = ".", .timeSeparator = ":"};
    DateTime date(2024, 5, 10, 12, 3, 9);
    struct Case {
        const char* format;
        const Culture& culture;
        const char* text;
        // A format without a time reads back as midnight, one without a date as a time on the
        // first day of year 1.
        DateTime readBack;
    };
    const Case cases[] = {
        {"yyyyMMdd", Culture::Invariant(), "20240510", date.Date()},
        {"yyyyMMdd HH:mm:ss", Culture::Invariant(), "20240510 12:03:09", date},
        {"dd/MM/yyyy", german, "10.05.2024", date.Date()},
        {"dd/MM/yyyy HH:mm:ss", Culture::Invariant(), "10/05/2024 12:03:09", date},
        {"HH:mm:ss.fff", Culture::Invariant(), "12:03:09.000", DateTime(date.TimeOfDay().ticks)},
        {"R", german, "Fri, 10 May 2024 12:03:09 GMT", date},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(date.ToString(c.format, c.culture), c.text);
        EXPECT_EQ(DateTime::Parse(c.text, c.format, c.culture), c.readBack) << c.text;
    }
}

TEST(DateTime, ReadsNothingButTheExactForm) {
    // An empty text, missing parts, spaces at the ends, 30 February, hour 24, a letter and year 0
    // are refused by an empty result, not an exception.
    for (const char* wrong :
         {"", "20240510", "20240510 12:03", "20240510 12:03:09 ", " 20240510 12:03:09", "20240230 12:03:09",
          "20240510 24:00:00", "2024051a 12:03:09", "00000101 00:00:00"})
        EXPECT_FALSE(DateTime::Parse(wrong, "yyyyMMdd HH:mm:ss")) << wrong;
    EXPECT_FALSE(DateTime::Parse("Mon, 10 May 2024 12:03:09 GMT", "R")) << "it was a Friday";
}

TEST(TimeSpan, SplitsIntoPartsAndWritesThem) {
    struct Case {
        TimeSpan span;
        const char* text;
    };
    // 26 hours split into 1 day and 2 hours, and days are written only when there are some.
    // INT64_MIN has no positive counterpart, so plainly negating the ticks would overflow.
    const Case cases[] = {
        {TimeSpan(0, 0, 0), "00:00:00"},
        {TimeSpan(26, 3, 4), "1.02:03:04"},
        {TimeSpan::FromSeconds(1.5), "00:00:01.5000000"},
        {TimeSpan::FromSeconds(-90), "-00:01:30"},
        {TimeSpan(INT64_MIN), "-10675199.02:48:05.4775808"},
    };
    for (const Case& c : cases) EXPECT_EQ(c.span.ToString(), c.text);
    EXPECT_EQ(TimeSpan(26, 30, 0).Hours(), 2);
    EXPECT_EQ(TimeSpan(26, 30, 0).TotalHours(), 26.5);
}

TEST(DeviceClock, StandsWhereATestPutsIt) {
    DeviceClock::SetZoneOffset(TimeSpan(2, 0, 0));
    // Set takes local time: 01:00 at two hours ahead is 23:00 UTC of the day before. A later
    // change of zone keeps the instant, so 23:30 UTC reads as 18:30 at five hours behind.
    DeviceClock::Set(DateTime(2024, 5, 10, 1));
    EXPECT_EQ(DeviceClock::UtcNow(), DateTime(2024, 5, 9, 23));
    DeviceClock::Advance(TimeSpan(0, 30, 0));
    EXPECT_EQ(DeviceClock::Now(), DateTime(2024, 5, 10, 1, 30));
    DeviceClock::SetZoneOffset(TimeSpan(-5, 0, 0));
    EXPECT_EQ(DeviceClock::Now(), DateTime(2024, 5, 9, 18, 30));
    EXPECT_EQ(DeviceClock::UnixMilliseconds(), DateTime(2024, 5, 9, 23, 30).ToUnixMilliseconds());
    PerGameBase::EndAll();
}
