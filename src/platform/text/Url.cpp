/*
 * Escapes and unescapes text for URLs byte by byte, and splits queries into names and values.
 * ParseQuery calls UnescapeUrl only for a query without any "=", taking that as the mark of one
 * escaped as a whole: "a%3D1%26b%3D2" becomes "a=1&b=2".
 */
#include "platform/text/Url.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "platform/base/Trim.h"

std::string EscapeUrl(std::string_view text) {
    constexpr char digits[] = "0123456789ABCDEF";
    constexpr std::string_view plain = "-_.~";
    std::string escaped;
    for (char c : text) {
        auto byte = static_cast<unsigned char>(c);
        // isalnum follows the C locale, so bytes from 0x80 on are kept away from it. A letter such
        // as "é" is written as its two UTF-8 bytes, %C3%A9.
        if ((byte < 0x80 && std::isalnum(byte)) || plain.find(c) != plain.npos)
            escaped += c;
        else
            escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return escaped;
}

std::string UnescapeUrl(std::string_view text) {
    std::string plain;
    for (size_t at = 0; at < text.size(); ++at) {
        unsigned char byte = 0;
        const char* code = text.data() + at + 1;
        // Both digits must lie within the text and both must be read: "%4G" and a "%4" at the end
        // stay.
        if (text[at] == '%' && at + 2 < text.size() &&
            std::from_chars(code, code + 2, byte, 16).ptr == code + 2) {
            plain += char(byte);
            at += 2;
        } else {
            plain += text[at] == '+' ? ' ' : text[at];
        }
    }
    return plain;
}

std::vector<std::pair<std::string, std::string>> ParseQuery(std::string_view query) {
    // Holds the text that `query` may view from here on, so it has to live as long as the loop.
    std::string unescaped;
    if (query.find('=') == query.npos) query = unescaped = UnescapeUrl(query);

    std::vector<std::pair<std::string, std::string>> pairs;
    while (!query.empty()) {
        std::string_view piece = query.substr(0, query.find('&'));
        // The last piece has no "&" behind it, so the step is limited to what is left.
        query.remove_prefix(std::min(piece.size() + 1, query.size()));
        size_t equals = std::min(piece.find('='), piece.size());
        std::string name(Trim(piece.substr(0, equals)));
        // Pieces without a name are dropped, but a name without "=" is kept with an empty value.
        if (name.empty() ||
            std::any_of(pairs.begin(), pairs.end(), [&](auto& pair) { return pair.first == name; }))
            continue;
        pairs.emplace_back(name, Trim(piece.substr(std::min(equals + 1, piece.size()))));
    }
    return pairs;
}
