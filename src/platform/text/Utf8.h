#pragma once

#include <string>
#include <string_view>

// Texts are stored as UTF-8, but lengths and positions in them count UTF-16 units, as content and saves do:
// an emoji counts as two. Damaged bytes read as U+FFFD each.
class Utf8 {
public:
    static size_t Length(std::string_view text);
    // `length` units from `start` on. A cut that would split a character leaves that character out.
    static std::string Cut(std::string_view text, size_t start, size_t length = std::string_view::npos);

    static std::string ToLower(std::string_view text);
    static std::string ToUpper(std::string_view text);
    static bool ContainsIgnoreCase(std::string_view text, std::string_view part);
    static bool EqualsIgnoreCase(std::string_view a, std::string_view b);

    static bool IsWordCharacter(char32_t character);  // letters, marks, digits and connectors such as "_"
    static bool IsWhiteSpace(char32_t character);     // also line ends

    // Walks a text: gives the character at byte `at` and moves `at` behind it.
    static char32_t Next(std::string_view text, size_t& at);
    static void Append(std::string& text, char32_t character);
};
