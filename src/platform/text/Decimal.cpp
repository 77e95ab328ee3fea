/*
 * Turns a number into decimal digits and the position of the point, then rounds on the digits.
 * Trim gives every zero the same form: no digits, no sign and the point at 0.
 */
#include "platform/text/Decimal.h"

#include <algorithm>
#include <charconv>
#include <cmath>

Decimal::Decimal(bool negative, uint64_t magnitude) : negative(negative), digits(std::to_string(magnitude)) {
    pointAt = int(digits.size());
    Trim();
}

Decimal::Decimal(float value) {
    Read(value);
}

Decimal::Decimal(double value) {
    Read(value);
}

// Reads the type as given: 0.1f is "1" as a float, but would have many more digits as a double.
template <class Float>
void Decimal::Read(Float value) {
    negative = std::signbit(value) && !std::isnan(value);
    if (!std::isfinite(value)) {
        special = std::isnan(value) ? "NaN" : "Infinity";
        return;
    }
    char text[64];  // "1.2345e+03"
    char* end = std::to_chars(text, text + sizeof text, std::abs(value), std::chars_format::scientific).ptr;
    char* exponent = std::find(text, end, 'e');
    for (char* c = text; c != exponent; ++c)
        if (*c != '.') digits += *c;
    int power = 0;
    // from_chars accepts a minus but no plus, so the plus is skipped.
    std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, power);
    // One digit stands before the point: 12.5 is "1.25e+01", so the power 1 gives 2.
    pointAt = power + 1;
    Trim();
}

void Decimal::Round(int decimals) {
    // The index of the first digit to drop. For 1.005 with two decimals it is 3, where the "5"
    // turns "100" into "101".
    int keep = pointAt + decimals;
    if (keep >= int(digits.size())) return;
    bool up = keep >= 0 && digits[size_t(keep)] >= '5';
    digits.resize(size_t(std::max(keep, 0)));
    if (up) {
        while (!digits.empty() && digits.back() == '9') digits.pop_back();
        // Only nines were kept, or nothing: 9.99 with one decimal becomes "1" with the point at 2,
        // which is 10.
        if (digits.empty()) {
            digits = "1";
            ++pointAt;
        } else {
            ++digits.back();
        }
    }
    Trim();
}

void Decimal::Trim() {
    digits.erase(digits.find_last_not_of('0') + 1);
    if (!digits.empty()) return;
    pointAt = 0;
    negative = false;
}
