/*
 * Converts colors between hex text and four float parts, and blends them. Parsing brings the
 * accepted forms to eight digits and reads these as one 32-bit number with red in the top byte.
 * Writing goes through the parts in the same order, so its text can be parsed again.
 */
#include "platform/base/Color.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>

namespace {

// The value of a two-digit part, 0..1.
float Part(uint32_t rgba, int shift) {
    return float(rgba >> shift & 0xff) / 255;
}

uint32_t ToByte(float part) {
    // Half of full strength, 0.5, gives 127.5 and rounds to 128; parts above 1 give 255, negative
    // ones and NaN 0.
    return part > 0 ? uint32_t(std::lround(std::min(part, 1.0f) * 255)) : 0;
}

}  // namespace

bool Color::Parse(std::string_view text, Color& color) {
    if (text.starts_with('#')) text.remove_prefix(1);
    std::string digits(text);
    if (text.size() == 3) digits = {text[0], text[0], text[1], text[1], text[2], text[2]};
    if (digits.size() == 6) digits += "ff";
    if (digits.size() != 8) return false;

    uint32_t rgba = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + 8, rgba, 16);
    // Parsing stops at the first character that is no hex digit, so "12345G" is turned down by the
    // end test.
    if (error != std::errc() || end != digits.data() + 8) return false;
    color = {Part(rgba, 24), Part(rgba, 16), Part(rgba, 8), Part(rgba, 0)};
    return true;
}

std::string Color::ToHex() const {
    static constexpr char Digits[] = "0123456789ABCDEF";
    std::string text = "#";
    for (float part : {r, g, b, a}) {
        uint32_t byte = ToByte(part);
        text += {Digits[byte >> 4], Digits[byte & 15]};
    }
    return text;
}

Color Lerp(Color from, Color to, float t) {
    auto mix = [t](float a, float b) { return a + (b - a) * t; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}
