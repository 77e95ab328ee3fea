/*
 * Cleans, cuts and searches texts, and keeps histories of IDs in a string. The methods that filter
 * or cut by character walk the text with Utf8, so a character of several bytes is kept or dropped
 * whole; the searches for keys and IDs compare bytes. Nothing is stored between calls.
 */
#include "core/util/TextUtil.h"

#include <algorithm>

#include "platform/base/Log.h"
#include "platform/text/Url.h"
#include "platform/text/Utf8.h"

namespace {

// The dots on both sides keep 3 from being found in ".13.".
std::string InHistory(int id) {
    return "." + std::to_string(id) + ".";
}

// The position of `part`, ignoring case.
size_t FindIgnoreCase(std::string_view text, std::string_view part) {
    // Folds only A to Z; all other bytes must match exactly.
    auto toLower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c; };
    auto found = std::search(text.begin(), text.end(), part.begin(), part.end(),
                             [&](char a, char b) { return toLower(a) == toLower(b); });
    return found == text.end() ? text.npos : size_t(found - text.begin());
}

template <class IsWanted>
std::string Keep(std::string_view text, IsWanted isWanted) {
    std::string kept;
    // Utf8::Next moves `end` behind the character that begins at `start`, so these two enclose its
    // bytes.
    for (size_t start = 0, end = 0; start < text.size(); start = end)
        if (isWanted(Utf8::Next(text, end))) kept += text.substr(start, end - start);
    return kept;
}

}  // namespace

std::string TextUtil::ToCamelCase(std::string_view text, bool trim) {
    std::string result = trim ? Keep(text, [](char32_t c) { return c != ' '; }) : std::string(text);
    if (result.empty()) return result;
    // Only the first character changes: "Hello World" becomes "hello World", or "helloWorld" with
    // `trim`. Its length is measured because it may take several bytes.
    size_t second = 0;
    Utf8::Next(result, second);
    return Utf8::ToLower(result.substr(0, second)) + result.substr(second);
}

std::string TextUtil::RemoveWhiteSpace(std::string_view text) {
    return Keep(text, [](char32_t c) { return !Utf8::IsWhiteSpace(c); });
}

std::string TextUtil::CleanInput(std::string_view text) {
    return Keep(text,
                [](char32_t c) { return Utf8::IsWordCharacter(c) || c == '.' || c == '@' || c == '-'; });
}

std::vector<std::string> TextUtil::Split(std::string_view text, char separator) {
    // Starts with one empty part, so n separators give n + 1 parts and an empty text gives one.
    std::vector<std::string> parts(1);
    for (char letter : text) {
        if (letter == separator)
            parts.emplace_back();
        else
            parts.back() += letter;
    }
    return parts;
}

std::string TextUtil::toStringCap(std::string_view text, int maximum) {
    // A negative maximum counts as 0; cast to size_t as it is, it would become a huge length.
    return Utf8::Cut(text, 0, size_t(std::max(maximum, 0)));
}

std::string TextUtil::EscapeSpecialChar(std::string_view text, std::string_view extraCharacters,
                                        std::string_view replacement) {
    std::string special = ";/\"'.,()*&^%$#@!" + std::string(extraCharacters);
    std::string escaped;
    for (size_t at = 0, next = 0; at < text.size(); at = next) {
        Utf8::Next(text, next);
        std::string_view character = text.substr(at, next - at);
        // The whole character is looked up, not its single bytes. With "_" as the replacement
        // "a.b" becomes "a_b"; with the default the dot just disappears.
        escaped += special.find(character) == special.npos ? character : replacement;
    }
    return escaped;
}

std::map<std::string, std::string> TextUtil::ParseQueryString(std::string_view query) {
    Log::Write(Log::Level::Notice, "ParseQueryString : " + std::string(query));
    if (query.find('=') == query.npos)
        Log::Write(Log::Level::Notice, "ParseQueryString.UnEscapeURL : " + UnescapeUrl(query));
    auto pairs = ParseQuery(query);
    // The map sorts by name and holds one value for each, so the order of the query is lost.
    return {pairs.begin(), pairs.end()};
}

std::optional<std::string> TextUtil::GetJsonValue(std::string_view json, std::string_view key) {
    size_t found = FindIgnoreCase(json, key);
    size_t colon = found == json.npos ? json.npos : json.find(':', found);
    if (colon == json.npos) return std::nullopt;

    std::string_view value = json.substr(colon + 1);
    // The value ends at the first "}" or ",", so this suits plain values without these characters.
    // For the key "id", {"Id": "7", "n": 1} gives 7.
    value = value.substr(0, value.find_first_of("},"));
    constexpr std::string_view around = " \t\r\n\"";
    size_t first = value.find_first_not_of(around);
    // The key is there but its value is blank, unlike nullopt, which means no key or no colon
    // after it.
    if (first == value.npos) return "";
    return std::string(value.substr(first, value.find_last_not_of(around) - first + 1));
}

std::string TextUtil::GenerateHistoryString(std::string history, int id) {
    size_t before = history.find(InHistory(id));
    // Keeps the dot before the ID: adding 5 to ".3.5.2." cuts it to ".3." and gives ".3.5.". The
    // history has to begin with a dot, so one without IDs is ".".
    if (before != history.npos) history.resize(before + 1);
    return history + std::to_string(id) + ".";
}

bool TextUtil::ExistsInHistory(std::string_view history, int id) {
    return history.find(InHistory(id)) != history.npos;
}
