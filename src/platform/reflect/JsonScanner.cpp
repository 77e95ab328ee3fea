/*
 * Reads JSON text from front to back without building anything. The constructor checks the
 * encoding of the whole text, so later steps can go byte by byte. GetForm marks the start of a
 * value in valueStart, and the call that takes the value moves at beyond it; GetNumber, Line and
 * Fail depend on that mark. EachElement and EachMember in the header drive Enter, Next, Leave and
 * GetKey, which skip the blanks between the pieces, so a visitor starts right at its value.
 */
#include "platform/reflect/JsonScanner.h"

#include <utf8proc.h>

#include <algorithm>
#include <charconv>
#include <cstring>

#include "platform/reflect/Json.h"

namespace {

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

// Where the first byte stands that is not UTF-8; `end` when all is well.
const char* FindDamage(const char* at, const char* end) {
    while (at < end) {
        uint64_t eight;
        // Eight bytes without a high bit are plain ASCII and can be passed in one step. memcpy is
        // used because at need not be aligned for a uint64_t.
        if (end - at >= 8 && (std::memcpy(&eight, at, 8), !(eight & 0x8080808080808080))) {
            at += 8;
            continue;
        }
        utf8proc_int32_t code;
        auto length = utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(at), end - at, &code);
        if (length <= 0) return at;
        at += length;
    }
    return end;
}

void AppendCharacter(std::string& text, uint32_t code) {
    utf8proc_uint8_t bytes[4];
    auto length = utf8proc_encode_char(utf8proc_int32_t(code), bytes);
    text.append(reinterpret_cast<char*>(bytes), size_t(length));
}

}  // namespace

JsonScanner::JsonScanner(std::string_view text, Syntax syntax)
    : begin(text.data()),
      at(begin),
      end(begin + text.size()),
      valueStart(begin),
      counted(begin),
      byHand(syntax == Syntax::ByHand) {
    const char* damage = FindDamage(begin, end);
    if (damage != end) FailAt(damage, "this is not UTF-8");
    // Moving begin as well keeps the mark out of the columns that FailAt counts.
    if (text.starts_with("\xEF\xBB\xBF")) begin = at += 3;  // a byte order mark, as some editors leave it
    SkipBlanks();
}

JsonForm JsonScanner::GetForm() {
    valueStart = at;
    switch (Peek()) {
        case '{': return JsonForm::Object;
        case '[': return JsonForm::List;
        case '"': return JsonForm::Text;
        // The three words are consumed right here, while the other forms are just looked at. A
        // second GetForm for the same value would therefore read what follows it.
        case 't': SkipWord("true"); return JsonForm::Bool;
        case 'f': SkipWord("false"); return JsonForm::Bool;
        case 'n': SkipWord("null"); return JsonForm::Null;
        default: break;
    }
    if (Peek() != '-' && !IsDigit(Peek())) FailAt(at, "expected a value");
    return JsonForm::Number;
}

JsonNumber JsonScanner::GetNumber() {
    if (Peek() == '-') ++at;
    // After a leading 0 no more digits are taken, so 01 ends after the 0 and the 1 is refused by
    // whatever expects a comma, a bracket or the end.
    if (Peek() == '0')
        ++at;
    else
        SkipDigits();
    bool isWhole = true;
    if (Peek() == '.') {
        isWhole = false;
        ++at;
        SkipDigits();
    }
    if (Peek() == 'e' || Peek() == 'E') {
        isWhole = false;
        ++at;
        if (Peek() == '-' || Peek() == '+') ++at;
        SkipDigits();
    }

    int64_t whole;
    // A whole number beyond 64 bits fails here and is read again as a double: 9223372036854775808
    // becomes about 9.22e18.
    if (isWhole && std::from_chars(valueStart, at, whole).ec == std::errc()) return whole;
    double value;
    if (std::from_chars(valueStart, at, value).ec != std::errc()) Fail("this number is out of range");
    return value;
}

std::string_view JsonScanner::GetText() {
    const char* start = ++at;
    while (at < end && *at != '"' && *at != '\\' && static_cast<unsigned char>(*at) >= 0x20) ++at;
    // Without escapes the result is a view into the text itself, and nothing is copied.
    if (Peek() == '"') return {start, at++};

    // From the first escape on the text is assembled in this shared buffer, starting with what was
    // already passed. The next text with an escape overwrites it.
    unescaped.assign(start, at);
    while (Peek() != '"') {
        // Peek gives 0 at the end of the input, so this also stops a text whose closing quote is
        // missing.
        if (static_cast<unsigned char>(Peek()) < 0x20)
            FailAt(start - 1, "this text does not end on its line");
        if (*at == '\\')
            Unescape();
        else
            unescaped += *at++;
    }
    ++at;
    return unescaped;
}

void JsonScanner::Unescape() {
    const char* start = at++;
    char c = Peek();
    ++at;
    switch (c) {
        case '"':
        case '\\':
        case '/': unescaped += c; return;
        case 'b': unescaped += '\b'; return;
        case 'f': unescaped += '\f'; return;
        case 'n': unescaped += '\n'; return;
        case 'r': unescaped += '\r'; return;
        case 't': unescaped += '\t'; return;
        case 'u': break;
        default: FailAt(start, "unknown escape");
    }

    // Characters beyond 16 bits come as a surrogate pair. Half of one, left by a cut text, has no character.
    uint32_t code = GetHexCode();
    bool isHighSurrogate = code >= 0xD800 && code < 0xDC00;
    if (isHighSurrogate && end - at >= 6 && at[0] == '\\' && at[1] == 'u') {
        const char* next = at;
        at += 2;
        uint32_t second = GetHexCode();
        // Each half carries 10 bits: D83D and DE00 give 10000 + F400 + 200 = 1F600, all in hex.
        if (second >= 0xDC00 && second < 0xE000)
            code = 0x10000 + ((code - 0xD800) << 10) + (second - 0xDC00);
        else
            at = next;
    }
    AppendCharacter(unescaped, code >= 0xD800 && code < 0xE000 ? 0xFFFD : code);
}

uint32_t JsonScanner::GetHexCode() {
    uint32_t code = 0;
    const char* last = std::min(at + 4, end);
    // from_chars stops at the first character that is no hex digit, so it must have come all the
    // way to last.
    if (last - at < 4 || std::from_chars(at, last, code, 16).ptr != last)
        FailAt(at, "expected four hex digits");
    at = last;
    return code;
}

void JsonScanner::SkipWord(std::string_view word) {
    if (!std::string_view(at, end).starts_with(word)) FailAt(at, "expected a value");
    at += word.size();
}

void JsonScanner::SkipDigits() {
    if (!IsDigit(Peek())) FailAt(at, "expected a digit");
    while (IsDigit(Peek())) ++at;
}

void JsonScanner::SkipBlanks() {
    while (at < end) {
        char c = *at;
        if (c == ' ' || c == '\n' || c == '\r' || c == '\t')
            ++at;
        else if (c == '/' && byHand)
            SkipComment();
        else
            return;
    }
}

void JsonScanner::SkipComment() {
    std::string_view rest(at, end);
    size_t length = rest.npos;
    if (rest.starts_with("//")) {
        // Stops before the line break, which SkipBlanks then takes; a comment on the last line may
        // end with the text.
        length = std::min(rest.find('\n'), rest.size());
    } else if (rest.starts_with("/*")) {
        length = rest.find("*/", 2);
        if (length == rest.npos) FailAt(at, "this comment does not end");
        length += 2;
    } else {
        FailAt(at, "expected a comment");
    }
    at += length;
}

// ---- Lists and objects

void JsonScanner::Enter() {
    // Callers read nested values by recursion, so this limit also bounds their use of the stack.
    if (++depth > MaxDepth) Fail("lists and objects are nested too deeply");
    ++at;
    SkipBlanks();
}

bool JsonScanner::Leave(char bracket) {
    if (Peek() != bracket) return false;
    ++at;
    --depth;
    return true;
}

bool JsonScanner::Next(char bracket) {
    SkipBlanks();
    if (Leave(bracket)) return false;
    if (Peek() != ',') FailAt(at, std::string("expected , or ") + bracket);
    ++at;
    SkipBlanks();
    // By hand, "[1,]" ends here. In strict syntax the visitor is called and meets the bracket
    // where a value or name should be.
    return !(byHand && Leave(bracket));
}

std::string_view JsonScanner::GetKey() {
    if (Peek() != '"') FailAt(at, "expected a name in quotes");
    // Blanks and the colon don't touch the buffer, so the key stays valid until the visitor takes
    // a text.
    std::string_view key = GetText();
    SkipBlanks();
    if (Peek() != ':') FailAt(at, "expected :");
    ++at;
    SkipBlanks();
    return key;
}

// Looks at every part all the same, so that damage is found wherever it is.
void JsonScanner::Skip() {
    switch (GetForm()) {
        case JsonForm::Null:
        case JsonForm::Bool: break;
        case JsonForm::Number: GetNumber(); break;
        case JsonForm::Text: GetText(); break;
        case JsonForm::List: EachElement([](JsonScanner& element) { element.Skip(); }); break;
        case JsonForm::Object:
            EachMember([](std::string_view, JsonScanner& member) { member.Skip(); });
            break;
    }
}

void JsonScanner::ExpectEnd() {
    SkipBlanks();
    if (at != end) FailAt(at, "expected the end");
}

// ---- Positions, for messages

// Values come in the order of the text, so the count goes on from the last one.
int JsonScanner::Line() {
    // Counting just the stretch since the last call keeps the total work in line with the length
    // of the text, instead of starting over for each value.
    line += int(std::count(counted, valueStart, '\n'));
    counted = valueStart;
    return line;
}

void JsonScanner::FailAt(const char* position, const std::string& problem) const {
    // Bytes of the form 10xxxxxx continue a UTF-8 character. Leaving them out makes the column
    // count characters: a two-byte letter moves it by one.
    auto isCharacter = [](char c) { return (c & 0xC0) != 0x80; };
    std::string_view before(begin, position);
    // Works without a line break too, because npos + 1 wraps to 0.
    size_t lineStart = before.rfind('\n') + 1;  // 0 when there is none
    auto lines = std::count(before.begin(), before.end(), '\n') + 1;
    auto column = std::count_if(before.begin() + long(lineStart), before.end(), isCharacter) + 1;
    throw JsonError("line " + std::to_string(lines) + ", column " + std::to_string(column) + ": " + problem);
}
