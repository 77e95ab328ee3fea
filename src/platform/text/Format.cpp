/*
 * Turns numbers into text by a format and fills numbered placeholders in a pattern. FormatNumber
 * reads the format into a Layout, rounds the value to the layout's decimals and has Write put the
 * parts together. Rounding has to come first, because the writing steps add zeros but drop no
 * decimals. Format walks the pattern and hands what stands between braces to FillPlaceholder,
 * which picks the argument and, for numbers, ends up in FormatNumber again. Nothing is kept
 * between calls.
 */
#include "platform/text/Format.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "platform/text/DateTime.h"

namespace {

// What a format asks for, whichever way it was written. `before` and `after` are views into the
// format, so a Layout must not outlive it.
struct Layout {
    int wholeDigits = 1;  // at least
    int minDecimals = 0, maxDecimals = 0;
    bool grouped = false;
    std::string_view before, after;  // other text in the format
};

// "n0", "f2", "d2": one letter and how many digits.
std::optional<Layout> ReadShortForm(std::string_view format) {
    // The bit makes a capital letter small, so "N0" equals "n0". The format must not be empty
    // here; FormatNumber deals with that case.
    char kind = format[0] | 0x20;
    if (kind != 'n' && kind != 'f' && kind != 'd') return std::nullopt;
    int digits = kind == 'd' ? 1 : 2;
    const char* end = format.data() + format.size();
    // At most two digits, and they must reach the end: "d 0" is no short form and is read as a
    // pattern instead.
    if (format.size() > 3 || (format.size() > 1 && std::from_chars(&format[1], end, digits).ptr != end))
        return std::nullopt;
    if (kind == 'd') return Layout{.wholeDigits = digits};
    return Layout{.minDecimals = digits, .maxDecimals = digits, .grouped = kind == 'n'};
}

// "#,#.00"
Layout ReadPattern(std::string_view format) {
    size_t first = std::min(format.find_first_of("0#.,"), format.size());
    // Without a digit sign find_last_of gives npos, and adding 1 wraps it to 0. `first` is then
    // the format's size, so the whole format becomes `before`, and `digits` and `after` stay
    // empty.
    size_t last = format.find_last_of("0#.,") + 1;
    Layout layout{.before = format.substr(0, first), .after = format.substr(std::max(first, last))};
    std::string_view digits = format.substr(first, std::max(first, last) - first);

    size_t point = std::min(digits.find('.'), digits.size());
    std::string_view whole = digits.substr(0, point), decimals = digits.substr(point);
    auto isDigit = [](char c) { return c == '0' || c == '#'; };
    size_t firstZero = std::min(whole.find('0'), whole.size());
    // Counts from the first 0 on: "#,##0" gives 1, "00" gives 2 and "#,#" gives 0.
    layout.wholeDigits = int(std::count_if(whole.begin() + firstZero, whole.end(), isDigit));
    layout.grouped = whole.find(',') != whole.npos;
    layout.maxDecimals = int(std::count_if(decimals.begin(), decimals.end(), isDigit));
    // Decimals up to the last 0 are forced, those behind it optional: "0.0#" gives at least 1 and
    // at most 2.
    size_t lastZero = decimals.rfind('0');
    if (lastZero != decimals.npos)
        layout.minDecimals = int(std::count_if(decimals.begin(), decimals.begin() + lastZero + 1, isDigit));
    return layout;
}

// `pointAt` is the place of the decimal point within the digits. "12" with pointAt 4 is filled up
// to "1200"; with 0 or less no digit is left, and wholeDigits decides whether a 0 appears.
std::string WholePart(const Decimal& value, const Layout& layout, const Culture& culture) {
    std::string digits = value.digits.substr(0, size_t(std::max(value.pointAt, 0)));
    digits.resize(size_t(std::max(value.pointAt, 0)), '0');
    if (int(digits.size()) < layout.wholeDigits)
        digits.insert(0, size_t(layout.wholeDigits) - digits.size(), '0');
    // Goes from the right, so that an inserted separator does not shift the places still to come:
    // "1234567", "1234,567", "1,234,567".
    if (layout.grouped)
        for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(size_t(at), culture.thousands);
    return digits;
}

std::string DecimalPart(const Decimal& value, const Layout& layout) {
    std::string digits;
    if (!value.IsZero() && value.pointAt < int(value.digits.size())) {
        // A negative pointAt stands for zeros right behind the point: "5" with pointAt -1 gives
        // "05", as in 0.05.
        digits.assign(size_t(std::max(-value.pointAt, 0)), '0');
        digits += value.digits.substr(size_t(std::max(value.pointAt, 0)));
    }
    if (int(digits.size()) < layout.minDecimals) digits.resize(size_t(layout.minDecimals), '0');
    return digits;
}

std::string Write(const Decimal& value, const Layout& layout, const Culture& culture) {
    std::string sign = value.negative ? "-" : "";
    // A special value takes the place of the digits, and the format's other text is left out.
    if (!value.special.empty()) return sign + value.special;
    // The sign goes ahead of the format's own text: -5 with "$0" gives "-$5".
    std::string text = sign + std::string(layout.before) + WholePart(value, layout, culture);
    std::string decimals = DecimalPart(value, layout);
    if (!decimals.empty()) text += culture.decimalPoint + decimals;
    return text + std::string(layout.after);
}

std::string FormatArgument(const Variant& value, std::string_view format, const Culture& culture) {
    if (auto date = value.Get<DateTime>())
        return date->ToString(format.empty() ? DateTime::DefaultFormat : format, culture);
    if (value.IsNull()) return "";
    switch (value.Type()->kind) {
        case TypeInfo::Kind::Int:
            return FormatNumber(*static_cast<const int*>(value.Data()), format, culture);
        case TypeInfo::Kind::Int64:
            return FormatNumber(*static_cast<const int64_t*>(value.Data()), format, culture);
        case TypeInfo::Kind::Float:
            return FormatNumber(*static_cast<const float*>(value.Data()), format, culture);
        case TypeInfo::Kind::Double:
            return FormatNumber(*static_cast<const double*>(value.Data()), format, culture);
        // The remaining kinds have no use for the format.
        default: return value.ToString();
    }
}

// The text for the placeholder "0" or "1:00" between braces; nothing when there is no such argument.
std::optional<std::string> FillPlaceholder(std::string_view inside, const Variants& arguments,
                                           const Culture& culture) {
    size_t colon = std::min(inside.find(':'), inside.size());
    size_t index = 0;
    auto [end, error] = std::from_chars(inside.data(), inside.data() + colon, index);
    // The number must fill everything before the colon, so "{name}" and "{0x}" are not
    // placeholders.
    if (error != std::errc() || end != inside.data() + colon || index >= arguments.size())
        return std::nullopt;
    return FormatArgument(arguments[index], inside.substr(std::min(colon + 1, inside.size())), culture);
}

}  // namespace

std::string FormatNumber(Decimal value, std::string_view format, const Culture& culture) {
    // The digits behind the G are not read: this path does not round, and writes the digits the
    // Decimal holds.
    if (format.empty() || (format[0] | 0x20) == 'g') return Write(value, Layout(), culture);
    std::optional<Layout> shortForm = ReadShortForm(format);
    Layout layout = shortForm ? *shortForm : ReadPattern(format);
    value.Round(layout.maxDecimals);
    return Write(value, layout, culture);
}

std::string Format(const Culture& culture, std::string_view pattern, const Variants& arguments) {
    std::string text;
    for (size_t at = 0; at < pattern.size(); ++at) {
        char c = pattern[at];
        bool isBrace = c == '{' || c == '}';
        if (isBrace && at + 1 < pattern.size() && pattern[at + 1] == c) {
            text += c;
            ++at;
            continue;
        }
        size_t end = c == '{' ? pattern.find('}', at) : pattern.npos;
        std::optional<std::string> filled;
        if (end != pattern.npos)
            filled = FillPlaceholder(pattern.substr(at + 1, end - at - 1), arguments, culture);
        if (filled) {
            text += *filled;
            // Moves to the closing brace, and the loop steps past it. Braces inside an argument's
            // text are therefore not filled in turn.
            at = end;
        } else {
            // Only this one character is copied, and the search goes on right behind it. In "{x
            // {0}" the first brace stays and {0} is still filled.
            text += c;
        }
    }
    return text;
}
