/*
 * Checks how GameUtil turns numbers into the texts a player reads, and back again. The first and
 * third tests run tables of values through a formatter and compare whole strings, so grouping,
 * rounding and dropped zeros are all fixed at once. The second one switches the device's culture
 * and parses such texts into numbers.
 */
#include "core/util/GameUtil.h"
#include "support/TestGame.h"

namespace {

TEST(FormatNotation, CutsLargeAmountsAndNamesTheirPower) {
    struct Case {
        double value;
        int minimumDigits, fractionDigits;
        const char *shortText, *longText;
    };
    // The power is chosen before rounding: 999999.6 has six whole digits, so it is written in full
    // and rounds up to 1,000,000, while 1000000 itself becomes 1 M. Amounts with a power are
    // rounded down, not to the nearest: 12.345678 gives 12.34, and -1.234567 gives -1.24.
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
    // The point groups thousands in this culture, so 1.500 is 1500, and times a billion that makes
    // 1.5e12. Each character of the second argument can part number and name.
    EXPECT_DOUBLE_EQ(GameUtil::FormattedValueToDouble("1.500_Billion", "-_", true), 1.5e12);
    // An unknown power, a missing one or a missing number throws; none of them counts as zero.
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
    // As a double, 1.005 lies slightly below its decimal text, so rounding the binary value would
    // give 1 instead of 1.01.
    const Case cases[] = {{0, 2, true, "0"},          {0.456, 2, true, "0.46"},
                          {0.996, 2, true, "1"},      {1234.5, 2, true, "1,234.5"},
                          {1234.5, 0, true, "1,235"}, {1234.567, 1, false, "1234.6"},
                          {1.005, 2, false, "1.01"}};
    for (const Case& c : cases)
        EXPECT_EQ(GameUtil::DoubleToString(c.value, c.fractionDigits, c.separator), c.text);
    // Unlike DoubleToString, a percentage keeps its closing zero.
    EXPECT_EQ(GameUtil::FormatPercentage(12.5), "12.50%");
    // 3 lies a quarter of the way from 2 to 6, so the result is 10 + 10 / 4.
    EXPECT_DOUBLE_EQ(GameUtil::Lerp(10, 20, 3, 2, 6), 12.5);
}

}  // namespace
