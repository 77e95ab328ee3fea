/*
 * Checks the texts for time spans, the calculation of ages and the reading of dates. One table
 * sends each span through all the formatters, which differ in what they do with leading zeros and
 * with more than 24 hours.
 */
#include "core/util/Extensions.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "support/TestGame.h"

namespace {

TEST(TimeUtil, LeaveOutWhatSaysNothing) {
    struct Case {
        TimeSpan span;
        const char *text, *letters, *shortText, *shortLetters, *allHours, *clock;
    };
    // The first two forms change to whole days after a day and drop the rest: 26 hours are 1 day.
    // Short forms and `allHours` let the hours grow to 100, while the clock starts again at each
    // midnight: 100 hours are 4 days and 4 hours, so 04:00:00. Short digits keep at least the
    // minutes, short letters at least the seconds. A zero behind a larger unit stays, as in
    // 02h00m00s.
    const Case cases[] = {
        {TimeSpan(0, 0, 0), "00:00:00", "00h00m00s", "00:00", "00s", "00:00:00", "00:00:00"},
        {TimeSpan(0, 0, 5), "00:00:05", "00h00m05s", "00:05", "05s", "00:00:05", "00:00:05"},
        {TimeSpan(0, 2, 5), "00:02:05", "00h02m05s", "02:05", "02m05s", "00:02:05", "00:02:05"},
        {TimeSpan(1, 5, 3), "01:05:03", "01h05m03s", "01:05:03", "01h05m03s", "01:05:03", "01:05:03"},
        {TimeSpan(2, 0, 0), "02:00:00", "02h00m00s", "02:00:00", "02h00m00s", "02:00:00", "02:00:00"},
        {TimeSpan(23, 59, 59), "23:59:59", "23h59m59s", "23:59:59", "23h59m59s", "23:59:59", "23:59:59"},
        {TimeSpan(26, 3, 4), "1 day", "1 day", "26:03:04", "26h03m04s", "26:03:04", "02:03:04"},
        {TimeSpan(100, 0, 0), "4 days", "4 days", "100:00:00", "100h00m00s", "100:00:00", "04:00:00"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(GameUtil::TimeSpanToString(c.span), c.text);
        EXPECT_EQ(GameUtil::TimeSpanToString(c.span, true), c.letters);
        EXPECT_EQ(GameUtil::TimeSpanToShortString(c.span), c.shortText);
        EXPECT_EQ(GameUtil::TimeSpanToShortString(c.span, true), c.shortLetters);
        EXPECT_EQ(TimeSpanExtensions::ToHHMMSSFormat(c.span), c.allHours);
        EXPECT_EQ(TimeSpanExtensions::ToClockFormat(c.span), c.clock);
    }
    // Fractions of a second are cut off, not rounded.
    EXPECT_EQ(GameUtil::SecondToString(65.9), "00:01:05");
    // 6005 seconds are 100 minutes and 5 seconds; the minutes do not turn into hours.
    EXPECT_EQ(GameUtil::DoubleToTime(6005.9), "100:05");
    EXPECT_EQ(GameUtil::TimeToHour(5400.0, 2), "1.5");
    // 2 days, 3 hours, 4 minutes and 5 seconds are 183845 seconds, and must come apart into the
    // same four numbers.
    EXPECT_EQ(GameUtil::ConvertSecondToTime(GameUtil::ConvertTimeToSecond(2, 3, 4, 5)),
              (std::array{2, 3, 4, 5}));
}

TEST(TimeUtil, AgeGrowsOnTheBirthday) {
    DateTime birth(2000, 2, 29);
    EXPECT_EQ(GameUtil::CalcAge(birth, DateTime(2020, 2, 28)), 19);
    EXPECT_EQ(GameUtil::CalcAge(birth, DateTime(2020, 2, 29)), 20);
    // The day 31 is past 29 but the month is still January, so comparing days without months would
    // give 21.
    EXPECT_EQ(GameUtil::CalcAge(birth, DateTime(2021, 1, 31)), 20);
}

TEST(TimeUtil, ReadsAndWritesTimes) {
    TestGame game;
    game.SetDate("20240510 12:00:00");
    EXPECT_EQ(Util::GetDateTimeFromString("20240102 03:04:05"), DateTime(2024, 1, 2, 3, 4, 5));
    game.ExpectError("Failed to parse time : 2024-01-02");
    // A text in another format is reported as an error and read as the present time.
    EXPECT_EQ(Util::GetDateTimeFromString("2024-01-02 03:04:05"), ODateTime::Now());

    DateTime now = ODateTime::Now(), next = now.AddSeconds(1);
    // Both ends belong to the valid period; a period that begins a second from now is not valid
    // yet.
    EXPECT_TRUE(Util::IsTimeValid(now, now));
    EXPECT_FALSE(Util::IsTimeValid(next, next));

    EXPECT_EQ(Util::GetTimerStampMMSS(5), "00:05");
    EXPECT_EQ(Util::GetTimerStampMMSS(6000), "100:00");
    // This many milliseconds are one day, and the day is written before the month.
    EXPECT_EQ(Util::ToDateString(86400000, true), "02/01/1970 00:00:00");
}

}  // namespace
