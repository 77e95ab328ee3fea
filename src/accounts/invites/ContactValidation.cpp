/*
 * Checks names and e-mail addresses by their form alone, without asking any service. Names are
 * read in one pass, while an address is cut at its "@" and then at its dots, and each group is
 * tested by itself.
 */
#include "accounts/invites/ContactValidation.h"

#include <algorithm>

#include "core/util/TextUtil.h"
#include "platform/text/Utf8.h"

// Compares plain bytes, so no part of a longer UTF-8 character passes.
static bool IsLetterAToZ(char character) {
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
}
static bool IsDigit(char character) {
    return character >= '0' && character <= '9';
}

bool IsNameOfPerson(std::string_view text) {
    // True right after a word character. "Ann Lee" passes; a leading or second blank finds this
    // false and is refused, and a blank at the end, like empty text, leaves it false for the
    // return.
    bool isInWord = false;
    for (size_t at = 0; at < text.size();) {
        char32_t character = Utf8::Next(text, at);
        bool isWordOver = isInWord && Utf8::IsWhiteSpace(character);
        if (!Utf8::IsWordCharacter(character) && !isWordOver) return false;
        isInWord = !isWordOver;
    }
    return isInWord;
}

// ---- Addresses: groups with dots between them, on both sides of the "@"

using Groups = std::vector<std::string>;

// Also with hyphens; letters of all languages count.
static bool IsGroup(std::string_view group) {
    for (size_t at = 0; at < group.size();) {
        char32_t character = Utf8::Next(group, at);
        if (character != '-' && !Utf8::IsWordCharacter(character)) return false;
    }
    return !group.empty();
}

static bool IsMailbox(const Groups& groups) {
    if (!std::ranges::all_of(groups, IsGroup)) return false;
    // A mailbox of a single character must be a letter from A to Z: "a" passes, "7" does not, but
    // "7.b" does.
    return groups.size() > 1 || Utf8::Length(groups[0]) > 1 || IsLetterAToZ(groups[0][0]);
}

static bool IsNumericHost(const Groups& groups) {
    return groups.size() == 4 && std::ranges::all_of(groups, [](const std::string& group) {
               // Length and digits are checked before std::stoi, which would throw on empty text
               // or huge numbers. "255" passes, "256" does not.
               bool isNumber = !group.empty() && group.size() <= 3 && std::ranges::all_of(group, IsDigit);
               return isNumber && std::stoi(group) <= 255;
           });
}

static bool IsNamedHost(Groups groups) {
    std::string country = groups.back();  // or "com", or "info"
    groups.pop_back();
    bool isCountry = country.size() >= 2 && country.size() <= 4 && std::ranges::all_of(country, IsLetterAToZ);
    // The ending alone is no host: "org" leaves no groups and is refused.
    return isCountry && !groups.empty() && std::ranges::all_of(groups, [](const std::string& group) {
               // IsGroup comes first, as it rules out the empty group that has no group[0].
               return IsGroup(group) && IsLetterAToZ(group[0]) && Utf8::Length(group) > 1;
           });
}

bool IsEmailAddress(std::string_view text) {
    // The first "@" divides the text; a further one stays in the host and is judged there like any
    // other character.
    size_t at = text.find('@');
    if (at == text.npos) return false;
    Groups mailbox = TextUtil::Split(text.substr(0, at), '.');
    Groups host = TextUtil::Split(text.substr(at + 1), '.');
    return IsMailbox(mailbox) && (IsNumericHost(host) || IsNamedHost(host));
}
