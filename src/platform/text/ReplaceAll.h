#pragma once

#include <string>
#include <string_view>

// The text with `by` wherever `part` stood. What is put in is not looked at again.
inline std::string ReplaceAll(std::string text, std::string_view part, std::string_view by) {
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += by.size())
        text.replace(at, part.size(), by);
    return text;
}
