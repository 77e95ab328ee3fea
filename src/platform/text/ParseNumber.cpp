/*
 * Reads numbers from text with std::from_chars, which knows no culture. ParseInt and ParseInt64
 * trim and go straight to ParseAll; ParseDouble first rewrites the text in the plain form with "."
 * and no separators. With "." for thousands and "," for decimals, "1.234,5" becomes "1234.5".
 */
#include "platform/text/ParseNumber.h"

#include <charconv>
#include <string>

#include "platform/base/Trim.h"

namespace {

template <class Number>
std::optional<Number> ParseAll(std::string_view text) {
    // from_chars takes a minus but no plus. "+-5" keeps its plus and so fails, instead of passing
    // as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Empty text and numbers out of range come back as an error; "12a" stops short of the end.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

bool Skip(std::string_view& text, std::string_view part) {
    // An empty separator would match without moving on, and the loop in ParseDouble would not end.
    if (part.empty() || !text.starts_with(part)) return false;
    text.remove_prefix(part.size());
    return true;
}

}  // namespace

std::optional<int> ParseInt(std::string_view text) {
    return ParseAll<int>(Trim(text));
}

std::optional<int64_t> ParseInt64(std::string_view text) {
    return ParseAll<int64_t>(Trim(text));
}

std::optional<double> ParseDouble(std::string_view text, const Culture& culture) {
    std::string plain;
    for (text = Trim(text); !text.empty();) {
        if (Skip(text, culture.thousands)) continue;
        if (Skip(text, culture.decimalPoint)) {
            plain += '.';
            continue;
        }
        // Letters other than e and E are refused here, since from_chars would also accept "inf"
        // and "nan".
        constexpr std::string_view others = "0123456789+-eE";
        if (others.find(text[0]) == others.npos) return std::nullopt;
        plain += text[0];
        text.remove_prefix(1);
    }
    return ParseAll<double>(plain);
}
