#include "platform/reflect/NumberText.h"

#include <charconv>
#include <cmath>

namespace {

// Only numbers that would be very long are written with an exponent, so that a million coins stay readable.
template <class T>
std::string Shortest(T value) {
    if (value == 0) return "0";
    T size = std::abs(value);
    bool plain = size >= T(1e-5) && size < T(1e15);
    char text[64];
    auto end = std::to_chars(text, text + sizeof text, value,
                             plain ? std::chars_format::fixed : std::chars_format::scientific)
                   .ptr;
    return std::string(text, end);
}

}  // namespace

std::string NumberText(double value) {
    return Shortest(value);
}

std::string NumberText(float value) {
    return Shortest(value);
}

std::string NumberText(int64_t value) {
    return std::to_string(value);
}
