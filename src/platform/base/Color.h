/*
 * Holds a color as four floats, opaque white by default, with comparison, tinting and conversion
 * to and from hex text. Values are not limited to 0..1 here; only the conversion to text clamps
 * them.
 */
#pragma once

#include <compare>
#include <string>
#include <string_view>

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr auto operator<=>(const Color&) const = default;  // ordered, for maps
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // Part by part, so White leaves the other color as it is.
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }

    // "#RGB", "#RRGGBB" or "#RRGGBBAA", with or without "#". False leaves `color` as it was.
    static bool Parse(std::string_view text, Color& color);
    std::string ToHex() const;  // "#RRGGBBAA"

    static const Color White, Black, Clear, Red, Green, Blue, Yellow, Gray;
};

// Defined out here because Color is still incomplete inside its own body.
inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};
inline constexpr Color Color::Red{1, 0, 0, 1};
inline constexpr Color Color::Green{0, 1, 0, 1};
inline constexpr Color Color::Blue{0, 0, 1, 1};
inline constexpr Color Color::Yellow{1, 0.92f, 0.016f, 1};
inline constexpr Color Color::Gray{0.5f, 0.5f, 0.5f, 1};

Color Lerp(Color from, Color to, float t);
