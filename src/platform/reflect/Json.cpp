#include "platform/reflect/Json.h"

#include <algorithm>
#include <cstring>

namespace {

// Turns comments, and commas after a last element, into blanks; so everything else keeps its place.
class HandwrittenText {
public:
    explicit HandwrittenText(std::string_view given) : text(given) {
        for (size_t i = 0; i < text.size();) i = Step(i);
    }

    std::string text;

private:
    // Handles what begins at `i` and gives the place after it.
    size_t Step(size_t i) {
        char c = text[i];
        if (c == '"') return EndOfText(i);
        if (c == '/' && text.compare(i, 2, "//") == 0) return Blank(i, text.find('\n', i));
        if (c == '/' && text.compare(i, 2, "/*") == 0) {
            size_t end = text.find("*/", i + 2);
            return Blank(i, end == text.npos ? end : end + 2);
        }
        if (c == ',') {
            comma = i;
        } else if ((c == ']' || c == '}') && comma != text.npos) {
            text[comma] = ' ';
            comma = text.npos;
        } else if (!std::strchr(" \t\r\n", c)) {
            comma = text.npos;
        }
        return i + 1;
    }

    size_t EndOfText(size_t i) {
        comma = text.npos;
        for (++i; i < text.size() && text[i] != '"'; ++i)
            if (text[i] == '\\') ++i;
        return i + 1;
    }

    size_t Blank(size_t begin, size_t end) {
        end = std::min(end, text.size());
        for (size_t i = begin; i < end; ++i)
            if (text[i] != '\n') text[i] = ' ';
        return end;
    }

    size_t comma = std::string::npos;  // the last one, while only blanks have followed it
};

}  // namespace

Json Json::ParseContent(std::string_view text) {
    return Parse(HandwrittenText(text).text);
}

const Json* Json::Find(std::string_view key) const {
    const Members* members = AsObject();
    if (!members) return nullptr;
    for (const auto& [name, member] : *members)
        if (name == key) return &member;
    return nullptr;
}

void Json::Set(std::string key, Json member) {
    if (IsNull()) value = Members();
    auto* members = std::get_if<Members>(&value);
    if (!members) throw JsonError("only objects have members");
    for (auto& [name, present] : *members) {
        if (name != key) continue;
        present = std::move(member);
        return;
    }
    members->emplace_back(std::move(key), std::move(member));
}
