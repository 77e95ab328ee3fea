/*
 * Wraps a number of seconds in its own type, so that durations add, subtract, scale and compare
 * without mixing with plain numbers.
 */
#pragma once

#include <compare>
#include <type_traits>

// A duration. Neither a bool nor an int turns into one by itself.
struct Seconds {
    double value = 0;

    constexpr Seconds() = default;
    template <class T>
    requires std::is_arithmetic_v<T>
    constexpr explicit Seconds(T seconds) : value(double(seconds)) {}

    constexpr auto operator<=>(const Seconds&) const = default;
    constexpr Seconds operator+(Seconds other) const { return Seconds(value + other.value); }
    constexpr Seconds operator-(Seconds other) const { return Seconds(value - other.value); }
    constexpr Seconds operator*(double factor) const { return Seconds(value * factor); }
    constexpr Seconds operator/(double divisor) const { return Seconds(value / divisor); }
};

// Two overloads, because 1.5_s arrives as a long double and 2_s as an unsigned long long.
constexpr Seconds operator""_s(long double seconds) {
    return Seconds(seconds);
}
constexpr Seconds operator""_s(unsigned long long seconds) {
    return Seconds(seconds);
}
