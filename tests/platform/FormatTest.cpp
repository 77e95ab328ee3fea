/*
 * Checks how values become text by format strings and how text is read back as numbers.
 * FormatNumber writes one number, Format fills numbered placeholders and takes such a format after
 * a colon, and the Parse functions give an empty result for malformed or too large input. Rounding
 * differs on purpose between the two sides tested here: written numbers take halves away from
 * zero, RoundToInt takes them to the even number.
 */
#include "platform/text/Format.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>

#include "platform/app/DeviceLocale.h"
#include "platform/data/Locales.h"
#include "platform/text/DateTime.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Rounding.h"
#include "support/TestGame.h"

TEST(FormatNumber, WritesEveryFormat) {
    struct Case {
        // Holds integers and floating-point numbers alike, and the type of each literal matters:
        // 0.1f must not show the further digits it has as a double, and the 64-bit limits need
        // digits a double cannot hold.
        Decimal value;
        const char* format;
        const char* text;
    };
    // 2.5 gives 3 and -2.5 gives -3. 1.005 gives 1.01 although the nearest double lies just below
    // it, so its shortest decimal form is what gets rounded. A carry may add a digit, as 9.999
    // becomes 10.00. The sign # leaves out a zero that 0 would write, so 0 gives nothing and 0.5
    // gives ".5". A negative number that rounds to zero loses its minus.
    const Case cases[] = {
        {50.0, "", "50"},
        {10.5, "", "10.5"},
        {0.1f, "", "0.1"},
        {1e16, "", "10000000000000000"},
        {1234567, "n0", "1,234,567"},
        {999.5, "N0", "1,000"},
        {-1234.56, "n1", "-1,234.6"},
        {123, "n0", "123"},
        {1234567.0, "f0", "1234567"},
        {2, "F2", "2.00"},
        {1.005, "f2", "1.01"},
        {0.125, "f2", "0.13"},
        {7, "d2", "07"},
        {-7, "d2", "-07"},
        {123, "d2", "123"},
        {10.50, "G29", "10.5"},
        {0.00001, "G29", "0.00001"},
        {7, "00", "07"},
        {2.5, "0", "3"},
        {3.5, "0", "4"},
        {-2.5, "0", "-3"},
        {2.25, "0.0", "2.3"},
        {9.999, "0.00", "10.00"},
        {0, "#", ""},
        {0.4, "#", ""},
        {1234.5, "#", "1235"},
        {0, "#,#", ""},
        {1234567, "#,#", "1,234,567"},
        {1234.5, "#,#.##", "1,234.5"},
        {2.50, "#.##", "2.5"},
        {0.5, "#.##", ".5"},
        {3.0, "#.##", "3"},
        {-0.001, "f2", "0.00"},
        {0.05, "0.0", "0.1"},
        {0.04, "0.0", "0.0"},
        {12.5, "0.0 h", "12.5 h"},
        {INT64_MIN, "", "-9223372036854775808"},
        {UINT64_MAX, "n0", "18,446,744,073,709,551,615"},
        {std::nan(""), "n0", "NaN"},
        {-INFINITY, "f2", "-Infinity"},
    };
    for (const Case& c : cases) EXPECT_EQ(FormatNumber(c.value, c.format), c.text) << c.format;
}

TEST(Format, FillsNumberedPlaceholders) {
    EXPECT_EQ(Format("{0} of {1:00}", 3, 7), "3 of 07");
    EXPECT_EQ(Format("{0:00}:{1:00}", 5, 9.0), "05:09");
    EXPECT_EQ(Format("{1}{0}{1}", "a", std::string("b")), "bab");
    // Null is written as nothing, which leaves two spaces in a row.
    EXPECT_EQ(Format("{0} {1} {2}", true, nullptr, 2.5f), "True  2.5");
    // The first colon ends the number of the placeholder; the second belongs to the date's format.
    EXPECT_EQ(Format("{0:HH:mm}", DateTime(2024, 5, 10, 12, 30)), "12:30");
    EXPECT_EQ(Format("{{0}} {0}", 1), "{0} 1");
    // What an author got wrong stays visible and harms nothing.
    for (const char* wrong : {"{", "}", "{}", "{2}", "{x}", "{-1}", "{0", "{99999999999999999999}"})
        EXPECT_EQ(Format(wrong, 1), wrong);
}

TEST(Format, ReadsBackWhatTheSameCultureWrote) {
    Culture german{.decimalPoint = ",", .thousands = "."};
    EXPECT_EQ(FormatNumber(-1234567.891, "n2", german), "-1.234.567,89");
    // The third decimal was lost in writing, so the text reads back as the rounded number.
    EXPECT_EQ(ParseDouble("-1.234.567,89", german), -1234567.89);
    EXPECT_EQ(ParseDouble(" 1,234.5 ", Culture::Invariant()), 1234.5);
    EXPECT_EQ(ParseDouble("2.5e3", Culture::Invariant()), 2500);
    for (const char* wrong : {"", "-", "1.2.3", "12a", "inf", "nan", "0x10", "1e999"})
        EXPECT_FALSE(ParseDouble(wrong, Culture::Invariant())) << wrong;
}

TEST(ParseInt, TakesWholeNumbersInRangeOnly) {
    struct Case {
        const char* text;
        std::optional<int> value;
    };
    // Spaces and line ends around the number are allowed, within it they are not, and one sign at
    // most. INT_MAX + 1 gives nothing instead of wrapping round.
    const Case cases[] = {
        {"42", 42},
        {" -7\n", -7},
        {"+5", 5},
        {"2147483647", INT_MAX},
        {"-2147483648", INT_MIN},
        {"2147483648", {}},
        {"", {}},
        {" ", {}},
        {"+-5", {}},
        {"--5", {}},
        {"1.0", {}},
        {"1 2", {}},
        {"12x", {}},
    };
    for (const Case& c : cases) EXPECT_EQ(ParseInt(c.text), c.value) << c.text;
    EXPECT_EQ(ParseInt64("-9223372036854775808"), INT64_MIN);
}

TEST(Rounding, TakesHalvesToTheEvenNumber) {
    EXPECT_EQ(RoundToInt(2.5), 2);
    EXPECT_EQ(RoundToInt(3.5), 4);
    EXPECT_EQ(RoundToInt(-2.5), -2);
    EXPECT_EQ(RoundToInt(2.51), 3);
    // A number beyond the range of int stops at its end; a plain conversion would be undefined.
    EXPECT_EQ(RoundToInt(1e300), INT_MAX);
}

TEST(FormatNumber, StaysWithTheDeviceWhateverLanguageThePlayerChooses) {
    TestGame game;
    ApplyDeviceLocale();
    // Compared with itself under each language, so the test holds whatever the device's own style
    // is.
    std::string text = FormatNumber(8000.5, "n1");
    for (const char* language : {"de", "fr", "en"}) {
        Locales::Select(language);
        EXPECT_EQ(FormatNumber(8000.5, "n1"), text) << language;
    }
}
