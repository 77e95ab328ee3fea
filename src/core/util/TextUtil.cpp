#include "core/util/TextUtil.h"

#include "platform/text/Utf8.h"

namespace {

template <class IsWanted>
std::string Keep(std::string_view text, IsWanted isWanted) {
    std::string kept;
    for (size_t start = 0, end = 0; start < text.size(); start = end)
        if (isWanted(Utf8::Next(text, end))) kept += text.substr(start, end - start);
    return kept;
}

}  // namespace

std::string TextUtil::ToCamelCase(std::string_view text, bool trim) {
    std::string result = trim ? Keep(text, [](char32_t c) { return c != ' '; }) : std::string(text);
    if (result.empty()) return result;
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
