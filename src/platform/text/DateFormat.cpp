// The texts of DateTime.

#include <array>
#include <cctype>
#include <stdexcept>

#include "platform/text/DateTime.h"

namespace {

// A date taken apart. What a format leaves out keeps these values, so "HH:mm" parses to a time on
// 0001-01-01.
struct Parts {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
    int dayOfWeek = -1;  // unknown
};

// Ties the letters of a piece to its field, so that writing and reading share one table.
struct NumberPart {
    std::string_view letters;  // as many as the number has digits
    int Parts::*value;
};
// A piece has to match as a whole: "yyy" or a single "d" is no number and stands for itself.
constexpr NumberPart numberParts[] = {
    {"yyyy", &Parts::year}, {"MM", &Parts::month},  {"dd", &Parts::day},          {"HH", &Parts::hour},
    {"mm", &Parts::minute}, {"ss", &Parts::second}, {"fff", &Parts::millisecond},
};

// In the order of DateTime::DayOfWeek, from Sunday at 0. TakeName relies on three letters for each
// day and month.
constexpr std::array<std::string_view, 7> dayNames = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
constexpr std::array<std::string_view, 12> monthNames = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                                         "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

// The colons are quoted so that no culture's separator replaces them.
constexpr std::string_view httpFormat = "ddd, dd MMM yyyy HH':'mm':'ss 'GMT'";

// Cuts the next piece off a format: letters that repeat, a quoted text, or a single character.
std::string_view TakePiece(std::string_view& format) {
    // The format must not be empty, which the loops of both callers ensure. In "'GMT'" the closing
    // quote is at 4, so the piece is 5 long and includes both quotes.
    size_t length = 1;
    if (format[0] == '\'')
        length = std::min(format.find('\'', 1), format.size() - 1) + 1;
    else if (std::isalpha(static_cast<unsigned char>(format[0])))
        length = std::min(format.find_first_not_of(format[0]), format.size());
    std::string_view piece = format.substr(0, length);
    format.remove_prefix(length);
    return piece;
}

const NumberPart* FindNumber(std::string_view piece) {
    for (const NumberPart& part : numberParts)
        if (part.letters == piece) return &part;
    return nullptr;
}

// What a piece that stands for itself looks like in the text.
std::string_view Literal(std::string_view piece, const Culture& culture) {
    // A quoted separator still has its quotes here, so it passes these two tests by and stays as
    // written.
    if (piece == "/") return culture.dateSeparator;
    if (piece == ":") return culture.timeSeparator;
    if (piece.size() > 1 && piece[0] == '\'') return piece.substr(1, piece.size() - 2);
    return piece;
}

// Pads with zeros but never cuts: 7 milliseconds as "fff" give "007".
std::string Digits(int value, size_t count) {
    std::string digits = std::to_string(value);
    return digits.size() < count ? std::string(count - digits.size(), '0') + digits : digits;
}

// Takes exactly this many digits, so that "20240510" can be read with "yyyyMMdd". On failure
// `text` is unchanged, but `value` may not be.
bool TakeNumber(std::string_view& text, size_t digits, int& value) {
    if (text.size() < digits) return false;
    value = 0;
    for (char c : text.substr(0, digits)) {
        if (c < '0' || c > '9') return false;
        value = value * 10 + (c - '0');
    }
    text.remove_prefix(digits);
    return true;
}

template <size_t Count>
bool TakeName(std::string_view& text, const std::array<std::string_view, Count>& names, int& index) {
    // Leaves the position of the name in `index`, or Count when none fits.
    for (index = 0; index < int(Count); ++index) {
        if (!text.starts_with(names[size_t(index)])) continue;
        text.remove_prefix(3);
        return true;
    }
    return false;
}

bool TakePart(std::string_view& text, std::string_view piece, const Culture& culture, Parts& parts) {
    if (const NumberPart* number = FindNumber(piece))
        return TakeNumber(text, piece.size(), parts.*number->value);
    if (piece == "ddd") return TakeName(text, dayNames, parts.dayOfWeek);
    if (piece == "MMM") {
        bool found = TakeName(text, monthNames, parts.month);
        // Names count from 0 and months from 1: "May" is found at 4 and becomes 5. Without a match
        // the month is 13, but then the whole parse fails.
        ++parts.month;
        return found;
    }
    std::string_view literal = Literal(piece, culture);
    if (!text.starts_with(literal)) return false;
    text.remove_prefix(literal.size());
    return true;
}

}  // namespace

std::string DateTime::ToString(std::string_view format, const Culture& culture) const {
    if (format == "R") format = httpFormat;
    Parts parts{Year(), Month(), Day(), Hour(), Minute(), Second(), Millisecond(), DayOfWeek()};
    std::string text;
    // TakePiece shortens `format` each time, which ends the loop.
    while (!format.empty()) {
        std::string_view piece = TakePiece(format);
        if (const NumberPart* number = FindNumber(piece))
            text += Digits(parts.*number->value, piece.size());
        else if (piece == "ddd")
            text += dayNames[size_t(parts.dayOfWeek)];
        else if (piece == "MMM")
            text += monthNames[size_t(parts.month - 1)];
        else
            text += Literal(piece, culture);
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view format,
                                        const Culture& culture) {
    if (format == "R") format = httpFormat;
    Parts parts;
    // Each piece of the format takes its share off the front of the text, and the first that does
    // not fit ends the parse.
    while (!format.empty())
        if (!TakePart(text, TakePiece(format), culture, parts)) return std::nullopt;
    if (!text.empty()) return std::nullopt;
    try {
        // Throws for numbers that have the right form but make no date, such as 30 February.
        DateTime date(parts.year, parts.month, parts.day, parts.hour, parts.minute, parts.second);
        // The weekday is only checked against the date: "Thu, 10 May 2024" fails, because that day
        // is 5, a Friday.
        if (parts.dayOfWeek >= 0 && parts.dayOfWeek != date.DayOfWeek()) return std::nullopt;
        // The constructor takes no milliseconds, so they are added afterwards.
        return date + TimeSpan(parts.millisecond * TimeSpan::TicksPerMillisecond);
    } catch (const std::out_of_range&) {
        return std::nullopt;
    }
}
