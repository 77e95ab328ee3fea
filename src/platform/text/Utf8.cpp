/*
 * Measures, cuts, compares and changes UTF-8 text one character at a time. The walks go through
 * Next, which moves on by at least one byte even over damaged ones, so the loops end. Length and
 * Cut translate characters into UTF-16 units with Units, while `at` counts bytes throughout.
 * Changes of case go through ChangeEach, which builds a new text with Append.
 */
#include "platform/text/Utf8.h"

#include <utf8proc.h>

namespace {

constexpr char32_t replacementCharacter = 0xFFFD;  // for damaged bytes

// Characters above U+FFFF take a surrogate pair in UTF-16.
size_t Units(char32_t character) {
    return character > 0xFFFF ? 2 : 1;
}

// Lists of names are searched in any case, so the usual letters go without the large tables.
char32_t Lower(char32_t character) {
    if (character < 0x80) return character >= 'A' && character <= 'Z' ? character + ('a' - 'A') : character;
    return char32_t(utf8proc_tolower(utf8proc_int32_t(character)));
}

template <class Change>
std::string ChangeEach(std::string_view text, Change change) {
    std::string changed;
    changed.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        size_t start = at;
        char32_t before = Utf8::Next(text, at);
        char32_t after = change(before);
        // A damaged byte reads as U+FFFD, which has no other case, so its original byte is copied.
        // Encoding `before` anew would turn it into three other bytes.
        if (after == before)
            changed.append(text, start, at - start);  // damaged bytes stay what they are
        else
            Utf8::Append(changed, after);
    }
    return changed;
}

}  // namespace

size_t Utf8::Length(std::string_view text) {
    size_t units = 0;
    for (size_t at = 0; at < text.size();) units += Units(Next(text, at));
    return units;
}

std::string Utf8::Cut(std::string_view text, size_t start, size_t length) {
    // `start` + `length` would wrap around for the default length, so the end is limited first.
    size_t end = length > std::string_view::npos - start ? std::string_view::npos : start + length;
    std::string cut;
    size_t position = 0;
    for (size_t at = 0; at < text.size() && position < end;) {
        size_t first = at;
        size_t next = position + Units(Next(text, at));
        // A character is taken only when all its units lie in the range. In "a😀b" the emoji has
        // units 1 and 2: Cut(1, 1) gives "", and Cut(2, 2) gives "b".
        if (position >= start && next <= end) cut.append(text, first, at - first);
        position = next;
    }
    return cut;
}

std::string Utf8::ToLower(std::string_view text) {
    return ChangeEach(text, Lower);
}

std::string Utf8::ToUpper(std::string_view text) {
    return ChangeEach(text, [](char32_t c) { return char32_t(utf8proc_toupper(utf8proc_int32_t(c))); });
}

bool Utf8::ContainsIgnoreCase(std::string_view text, std::string_view part) {
    // An empty `part` is found in every text.
    return ToLower(text).find(ToLower(part)) != std::string::npos;
}

bool Utf8::EqualsIgnoreCase(std::string_view a, std::string_view b) {
    size_t inA = 0, inB = 0;
    // Compares without building lowered copies. The two may differ in bytes per character, so each
    // has its own position, and both must arrive at their ends together.
    while (inA < a.size() && inB < b.size())
        if (Lower(Next(a, inA)) != Lower(Next(b, inB))) return false;
    return inA == a.size() && inB == b.size();
}

bool Utf8::IsWordCharacter(char32_t character) {
    switch (utf8proc_category(utf8proc_int32_t(character))) {
        case UTF8PROC_CATEGORY_LU:
        case UTF8PROC_CATEGORY_LL:
        case UTF8PROC_CATEGORY_LT:
        case UTF8PROC_CATEGORY_LM:
        case UTF8PROC_CATEGORY_LO:
        case UTF8PROC_CATEGORY_MN:
        case UTF8PROC_CATEGORY_MC:
        case UTF8PROC_CATEGORY_ND:
        case UTF8PROC_CATEGORY_PC: return true;
        default: return false;
    }
}

bool Utf8::IsWhiteSpace(char32_t character) {
    switch (utf8proc_category(utf8proc_int32_t(character))) {
        case UTF8PROC_CATEGORY_ZS:
        case UTF8PROC_CATEGORY_ZL:
        case UTF8PROC_CATEGORY_ZP: return true;
        // Tab, the line ends and U+0085 are control characters to Unicode, not separators, so the
        // categories above miss them.
        default: return (character >= '\t' && character <= '\r') || character == 0x85;
    }
}

// `at` must be below the text's size, as the byte there is read unchecked. ASCII is answered
// without calling the library.
char32_t Utf8::Next(std::string_view text, size_t& at) {
    auto first = static_cast<unsigned char>(text[at]);
    if (first < 0x80) {
        ++at;
        return first;
    }
    utf8proc_int32_t character;
    auto bytes = reinterpret_cast<const utf8proc_uint8_t*>(text.data() + at);
    utf8proc_ssize_t used = utf8proc_iterate(bytes, utf8proc_ssize_t(text.size() - at), &character);
    // utf8proc_iterate gives a negative number for damaged bytes; then a single byte is skipped,
    // and reading starts again at the next.
    at += used > 0 ? size_t(used) : 1;
    return used > 0 ? char32_t(character) : replacementCharacter;
}

void Utf8::Append(std::string& text, char32_t character) {
    // Surrogates and values above U+10FFFF are replaced first, as utf8proc_encode_char does not
    // check for them. Four bytes are enough for a valid character.
    if (!utf8proc_codepoint_valid(utf8proc_int32_t(character))) character = replacementCharacter;
    utf8proc_uint8_t bytes[4];
    utf8proc_ssize_t count = utf8proc_encode_char(utf8proc_int32_t(character), bytes);
    text.append(reinterpret_cast<const char*>(bytes), size_t(count));
}
