#pragma once

#include <concepts>
#include <cstdint>
#include <string>

// A number as its decimal digits: those of the shortest text that reads back equal. Rounding happens on these
// digits, so 1.005 becomes 1.01 although its binary value lies just below.
struct Decimal {
    template <std::integral T>
    Decimal(T value) : Decimal(value < 0, value < 0 ? 0 - uint64_t(value) : uint64_t(value)) {}
    Decimal(float value);
    Decimal(double value);

    // Keeps this many digits after the point; halves round away from zero.
    void Round(int decimals);
    bool IsZero() const { return digits.empty(); }

    bool negative = false;
    std::string digits;   // without zeros at either end
    int pointAt = 0;      // digits before the point: 12.5 is "125" and 2, 0.05 is "5" and -1
    std::string special;  // "NaN" or "Infinity" instead of digits

private:
    Decimal(bool negative, uint64_t magnitude);
    template <class Float>
    void Read(Float value);
    void Trim();
};
