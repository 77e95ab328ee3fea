#include "core/util/Extensions.h"
#include "core/util/GameUtil.h"
#include "support/TestGame.h"

namespace {

TEST(FormatNotation, CutsLargeAmountsAndNamesTheirPower) {
    struct Case {
        double value;
        int minimumDigits, fractionDigits;
        const char *shortText, *longText;
    };
    const Case cases[] = {
        {0, 7, 2, "0", "0"},
        {0.4, 7, 2, "0", "0"},
        {999.5, 7, 2, "1,000", "1,000"},
        {1234, 7, 2, "1,234", "1,234"},
        {999999, 7, 2, "999,999", "999,999"},
        {999999.6, 7, 2, "1,000,000", "1,000,000"},
        {1000000, 7, 2, "1 M", "1 Million"},
        {1150000, 7, 2, "1.15 M", "1.15 Million"},
        {1234567, 7, 2, "1.23 M", "1.23 Million"},
        {12345678, 7, 2, "12.34 M", "12.34 Million"},
        {999999999.6, 7, 2, "999.99 M", "999.99 Million"},
        {1e9, 7, 2, "1 B", "1 Billion"},
        {1.5e15, 7, 2, "1.5 QD", "1.5 Quadrillion"},
        {1.5e308, 7, 2, "150 UC", "150 Uncentillion"},
        {512, 3, 1, "512", "512"},  // as ratings are counted
        {999.9, 3, 1, "1,000", "1,000"},
        {1290, 3, 1, "1.2 K", "1.2 Thousand"},
        {-999, 7, 2, "-999", "-999"},
        {-123456, 7, 2, "-0.13 M", "-0.13 Million"},  // the minus sign is the seventh digit
        {-1234567, 7, 2, "-1.24 M", "-1.24 Million"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(GameUtil::FormatNotation(c.value, c.minimumDigits, c.fractionDigits), c.shortText);
        EXPECT_EQ(GameUtil::FormatNotation(c.value, c.minimumDigits, c.fractionDigits, true), c.longText);
    }
}

TEST(FormatNotation, IsReadBackInTheDevicesCulture) {
    TestGame game;
    Culture::Device() = {.decimalPoint = ",", .thousands = "."};
    EXPECT_EQ(GameUtil::FormatNotation(12345678), "12,34 M");
    EXPECT_DOUBLE_EQ(GameUtil::FormattedValueToDouble("12,34 m", " "), 12.34e6);
    EXPECT_DOUBLE_EQ(GameUtil::FormattedValueToDouble("1.500_Billion", "-_", true), 1.5e12);
    for (const char* text : {"12 XY", "12", "M", ""})
        EXPECT_THROW(GameUtil::FormattedValueToDouble(text, " "), std::runtime_error) << text;
}

TEST(NumberTexts, ShowAtMostTheDecimalsAskedFor) {
    struct Case {
        double value;
        int fractionDigits;
        bool separator;
        const char* text;
    };
    const Case cases[] = {{0, 2, true, "0"},          {0.456, 2, true, "0.46"},
                          {0.996, 2, true, "1"},      {1234.5, 2, true, "1,234.5"},
                          {1234.5, 0, true, "1,235"}, {1234.567, 1, false, "1234.6"},
                          {1.005, 2, false, "1.01"}};
    for (const Case& c : cases)
        EXPECT_EQ(GameUtil::DoubleToString(c.value, c.fractionDigits, c.separator), c.text);
    EXPECT_EQ(GameUtil::FormatPercentage(12.5), "12.50%");
    EXPECT_DOUBLE_EQ(GameUtil::Lerp(10, 20, 3, 2, 6), 12.5);
}

TEST(TimeUtil, LeaveOutWhatSaysNothing) {
    struct Case {
        TimeSpan span;
        const char *text, *letters, *shortText, *shortLetters, *allHours;
    };
    const Case cases[] = {
        {TimeSpan(0, 0, 0), "00:00:00", "00h00m00s", "00:00", "00s", "00:00:00"},
        {TimeSpan(0, 0, 5), "00:00:05", "00h00m05s", "00:05", "05s", "00:00:05"},
        {TimeSpan(0, 2, 5), "00:02:05", "00h02m05s", "02:05", "02m05s", "00:02:05"},
        {TimeSpan(1, 5, 3), "01:05:03", "01h05m03s", "01:05:03", "01h05m03s", "01:05:03"},
        {TimeSpan(2, 0, 0), "02:00:00", "02h00m00s", "02:00:00", "02h00m00s", "02:00:00"},
        {TimeSpan(23, 59, 59), "23:59:59", "23h59m59s", "23:59:59", "23h59m59s", "23:59:59"},
        {TimeSpan(26, 3, 4), "1 day", "1 day", "26:03:04", "26h03m04s", "26:03:04"},
        {TimeSpan(100, 0, 0), "4 days", "4 days", "100:00:00", "100h00m00s", "100:00:00"},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(GameUtil::TimeSpanToString(c.span), c.text);
        EXPECT_EQ(GameUtil::TimeSpanToString(c.span, true), c.letters);
        EXPECT_EQ(GameUtil::TimeSpanToShortString(c.span), c.shortText);
        EXPECT_EQ(GameUtil::TimeSpanToShortString(c.span, true), c.shortLetters);
        EXPECT_EQ(TimeSpanExtensions::ToHHMMSSFormat(c.span), c.allHours);
    }
    EXPECT_EQ(GameUtil::SecondToString(65.9), "00:01:05");
    EXPECT_EQ(GameUtil::DoubleToTime(6005.9), "100:05");
    EXPECT_EQ(GameUtil::TimeToHour(5400.0, 2), "1.5");
    EXPECT_EQ(GameUtil::ConvertSecondToTime(GameUtil::ConvertTimeToSecond(2, 3, 4, 5)),
              (std::array{2, 3, 4, 5}));
}

TEST(TimeUtil, AgeGrowsOnTheBirthday) {
    DateTime birth(2000, 2, 29);
    EXPECT_EQ(GameUtil::CalcAge(birth, DateTime(2020, 2, 28)), 19);
    EXPECT_EQ(GameUtil::CalcAge(birth, DateTime(2020, 2, 29)), 20);
    EXPECT_EQ(GameUtil::CalcAge(birth, DateTime(2021, 1, 31)), 20);
}

}  // namespace
