#include "platform/draw/Svg.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <stdexcept>
#include <vector>

namespace {

constexpr size_t MaxDepth = 60;

bool IsNameCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_' ||
           c == ':' || c == '.';
}

bool IsHidden(std::string_view element) {
    constexpr std::array hidden{"clipPath", "mask", "pattern", "symbol", "filter", "marker", "title", "desc", "metadata"};
    return std::find(hidden.begin(), hidden.end(), element) != hidden.end();
}

// The drawing library looks beyond its tables when such numbers overflow.
bool HasHugeNumber(const std::string& value) {
    for (const char* at = value.c_str(); *at;) {
        if (*at == '#') at += std::strspn(at + 1, "0123456789abcdefABCDEF") + 1;
        char* end = nullptr;
        if (std::isdigit(static_cast<unsigned char>(*at)) && std::abs(std::strtod(at, &end)) > 1e6) return true;
        if (*at) at = end ? end : at + 1;
    }
    return false;
}

class Reader {
public:
    explicit Reader(std::string_view file) : rest(file), all(file) {}

    Svg Read() {
        while (SkipTo('<')) ReadTag();
        if (!open.empty()) Fail("<" + open.back() + "> is not closed");
        if (svg.text.empty()) Fail("no picture: <svg> is missing");
        return std::move(svg);
    }

private:
    [[noreturn]] void Fail(const std::string& problem) const {
        auto line = std::count(all.begin(), all.end() - std::ptrdiff_t(rest.size()), '\n') + 1;
        throw std::runtime_error("line " + std::to_string(line) + ": " + problem);
    }

    // Stands behind the next `end` afterwards.
    bool SkipTo(std::string_view end) {
        size_t found = rest.find(end);
        if (found == rest.npos) return false;
        rest.remove_prefix(found + end.size());
        return true;
    }
    bool SkipTo(char end) { return SkipTo(std::string_view(&end, 1)); }
    void SkipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n"), rest.size())); }
    bool Take(char c) {
        if (rest.empty() || rest[0] != c) return false;
        rest.remove_prefix(1);
        return true;
    }

    std::string ReadName() {
        size_t length = std::find_if_not(rest.begin(), rest.end(), IsNameCharacter) - rest.begin();
        if (length == 0) Fail("a name is missing");
        std::string name(rest.substr(0, length));
        rest.remove_prefix(length);
        return name;
    }

    void ReadTag() {
        bool isWhole = true;
        if (rest.starts_with("!--")) isWhole = SkipTo("-->");
        else if (rest.starts_with("![CDATA[")) isWhole = SkipTo("]]>");
        else if (rest.starts_with('!') || rest.starts_with('?')) isWhole = SkipTo('>');
        else if (Take('/')) ReadEnd();
        else ReadStart();
        if (!isWhole) Fail("the file ends in the middle of something");
    }

    void ReadEnd() {
        std::string name = ReadName();
        SkipBlanks();
        if (!Take('>') || open.empty() || open.back() != name) Fail("</" + name + "> ends nothing");
        if (hiddenFrom > open.size()) svg.text += "</" + name + ">\n";
        Close();
    }

    void Close() {
        open.pop_back();
        if (hiddenFrom > open.size()) hiddenFrom = NotHidden;
    }

    void ReadStart() {
        std::string name = ReadName(), tag = "<" + name;
        bool isRoot = open.empty();
        if (isRoot && (name != "svg" || !svg.text.empty())) Fail("expected one <svg>");
        for (SkipBlanks(); !rest.empty() && rest[0] != '/' && rest[0] != '>'; SkipBlanks()) {
            std::string attribute = ReadName(), value = ReadValue(attribute);
            tag += " " + attribute + "=\"" + value + "\"";
            if (isRoot) svg.root[attribute] = std::move(value);
        }
        bool isEmpty = Take('/');
        if (!Take('>')) Fail("<" + name + "> does not end");

        open.push_back(name);
        if (open.size() > MaxDepth) Fail("too many groups in each other");
        if (IsHidden(name) && hiddenFrom == NotHidden) hiddenFrom = open.size();
        if (hiddenFrom == NotHidden) svg.text += tag + (isEmpty ? "/>\n" : ">\n");
        if (isEmpty) Close();
    }

    std::string ReadValue(const std::string& attribute) {
        SkipBlanks();
        bool hasValue = Take('=');
        SkipBlanks();
        char quote = rest.empty() ? ' ' : rest[0];
        size_t end = hasValue && (quote == '"' || quote == '\'') ? rest.find(quote, 1) : rest.npos;
        if (end == rest.npos) Fail(attribute + " has no value in quotes");
        std::string value(rest.substr(1, end - 1));
        if (HasHugeNumber(value)) Fail(attribute + " has a number that is far too large");
        rest.remove_prefix(end + 1);
        for (char& c : value)
            if (c == '<' || c == '>' || c == '"' || c == '\0') c = ' ';
        return value;
    }

    static constexpr size_t NotHidden = ~size_t(0);
    std::string_view rest, all;
    std::vector<std::string> open;
    size_t hiddenFrom = NotHidden;  // the depth of the element whose content is left out
    Svg svg;
};

}  // namespace

Svg Svg::Read(std::string_view file) {
    return Reader(file).Read();
}
