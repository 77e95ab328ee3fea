/*
 * Writes numbers as texts and reads the shortened ones back. FormatNotation counts the digits of
 * the whole part, picks a name by that count and leaves the digits to DoubleToString;
 * FormattedValueToDouble looks the name up in the same table, so both calls need the same
 * `longNames`. Nothing here keeps state.
 */
#include "core/util/NumberTexts.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <stdexcept>

#include "core/util/NotationNames.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"

namespace {

std::span<const char* const> Notations(bool longNames) {
    return longNames ? longNotations : shortNotations;
}

}  // namespace

std::string NumberTexts::DoubleToString(double value, int fractionDigits, bool thousandSeparator) {
    std::string format = value < 1 ? "0" : thousandSeparator ? "#,#" : "#";
    // 0.5 with two decimals gets the format "0.##", and 1234.5 with separators "#,#.##".
    if (fractionDigits > 0) format += "." + std::string(size_t(fractionDigits), '#');
    return FormatNumber(value, format);
}

std::string NumberTexts::FormatNotation(double value, int minimumDigits, int fractionDigits, bool longNames) {
    if (value == 0) return "0";
    double precision = std::pow(10, fractionDigits);
    // Of the cut number: 999,999.6 has 6 digits, else it would become "0.99 M".
    int digits = int(DoubleToString(std::trunc(value), 0, false).size());
    // Names start at 10^3, so fewer than 4 digits would give 0 thousands and an index below the
    // table, whatever minimum the caller asks for.
    if (digits < std::max(minimumDigits, 4))
        return DoubleToString(std::floor(precision * value) / precision, 0, true);

    // 12,345,678 has 8 digits, hence 2 thousands: floor(12345678 / 10^4) is 1234, divided by 100
    // it is 12.34, and entry 1 makes it "12.34 M".
    int thousands = (digits - 1) / 3;
    double scaled = std::floor(value / std::pow(10, 3 * thousands - fractionDigits)) / precision;
    return DoubleToString(scaled, fractionDigits, true) + " " + Notations(longNames)[size_t(thousands - 1)];
}

double NumberTexts::FormattedValueToDouble(const std::string& text, std::string_view delimiter,
                                           bool longNames) {
    size_t end = std::min(text.find_first_of(delimiter), text.size());
    std::optional<double> number = ParseDouble(std::string_view(text).substr(0, end), Culture::Device());
    if (!number) throw std::runtime_error("No number in '" + text + "'");

    // Steps over one delimiter. The limit keeps substr from throwing when the number fills the
    // text; the suffix is then empty and matches no name.
    std::string_view rest = std::string_view(text).substr(std::min(end + 1, text.size()));
    std::string_view suffix = rest.substr(0, rest.find_first_of(delimiter));
    std::span names = Notations(longNames);
    auto name = std::find_if(names.begin(), names.end(),
                             [&](const char* known) { return Utf8::EqualsIgnoreCase(known, suffix); });
    // "12.34 M" finds entry 1, so the power is 6. With no match it only serves the error text.
    size_t power = 3 * (size_t(name - names.begin()) + 1);
    if (name == names.end())
        throw std::runtime_error("Notation not found for '" + text + "' [" + std::to_string(power) + "]");
    return *number * std::pow(10, power);
}

std::vector<std::string> NumberTexts::GetShortNotationList() {
    return {std::begin(shortNotations), std::end(shortNotations)};
}

std::vector<std::string> NumberTexts::GetLongNotationList() {
    return {std::begin(longNotations), std::end(longNotations)};
}

std::string NumberTexts::FormatPercentage(double value) {
    return FormatNumber(value, "f2") + "%";
}

// An `x` outside `a` to `b` extrapolates; `a` and `b` must differ, as their distance is the
// divisor.
double NumberTexts::Lerp(double y0, double y1, double x, double a, double b) {
    double t = (x - a) / (b - a);
    return (1 - t) * y0 + t * y1;
}

bool NumberTexts::IsNumericType(const Variant& value) {
    using Kind = TypeInfo::Kind;
    if (!value.Type()) return false;
    Kind kind = value.Type()->kind;
    return kind == Kind::Int || kind == Kind::Int64 || kind == Kind::Float || kind == Kind::Double;
}
