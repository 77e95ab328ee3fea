/*
 * Replaces from left to right without overlaps: "aaa" with "aa" replaced by "b" gives "ba".
 */
#include "platform/text/ReplaceAll.h"

std::string ReplaceAll(std::string text, std::string_view part, std::string_view by) {
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += by.size())
        text.replace(at, part.size(), by);
    return text;
}
