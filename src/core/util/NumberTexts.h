#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/reflect/Variant.h"

// Numbers as the player reads them, with the device's separators. Part of GameUtil.
class NumberTexts {
public:
    // At most `fractionDigits` decimals, without zeros at the end: "1234.5" or "1,234.5".
    static std::string DoubleToString(double value, int fractionDigits, bool thousandSeparator);

    // "12.34 M" or "12.34 Million" once the whole number has `minimumDigits` digits, a minus sign counted as
    // one; else the whole number, "999,999". The decimals are cut, not rounded.
    static std::string FormatNotation(double value, int minimumDigits = 7, int fractionDigits = 2,
                                      bool longNames = false);
    // Reads such a text back: any character of `delimiter` ends the number. Throws when it cannot.
    static double FormattedValueToDouble(const std::string& text, std::string_view delimiter,
                                         bool longNames = false);
    static std::vector<std::string> GetShortNotationList();  // K, M, B, ...: 10^3, 10^6, 10^9, ...
    static std::vector<std::string> GetLongNotationList();

    static std::string FormatPercentage(double value);  // 12.5 is "12.50%"

    static double Lerp(double y0, double y1, double x, double a, double b);  // y0 at x = a, y1 at x = b
    static bool IsNumericType(const Variant& value);
};
