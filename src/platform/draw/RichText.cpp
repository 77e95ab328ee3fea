/*
 * Reads the text once from left to right. Bold and colour tags change a running state, and each
 * letter takes a copy of it when it is added, so the result needs no tags any more.
 */
#include "platform/draw/RichText.h"

#include "platform/text/Utf8.h"

namespace {

class Reader {
public:
    std::vector<RichLetter> Read(std::string_view text, bool rich) {
        letters.reserve(text.size());
        for (size_t at = 0; at < text.size();) {
            if (rich && text[at] == '<') {
                size_t end = text.find('>', at);
                // A '<' that no '>' follows, or whose tag ReadTag refuses, falls through and is
                // added as a letter.
                if (end != text.npos && ReadTag(text.substr(at + 1, end - at - 1))) {
                    at = end + 1;
                    continue;
                }
            }
            Add(Utf8::Next(text, at));
        }
        return std::move(letters);
    }

private:
    bool ReadTag(std::string_view tag) {
        constexpr std::string_view color = "color=";
        if (tag == "b")
            ++bold;
        else if (tag == "/b")
            bold -= bold > 0;
        else if (tag == "br" || tag == "br/")
            Add('\n');
        else if (tag == "/color")
            colors.resize(colors.size() > 1 ? colors.size() - 1 : 1);
        else if (tag.starts_with(color)) {
            Color next;
            if (!Color::Parse(tag.substr(color.size()), next)) return false;
            colors.push_back(next);
        } else
            return false;
        return true;
    }

    void Add(char32_t code) {
        if (code == '\r') return;
        letters.push_back({code, position, bold > 0, colors.back()});
        // Above 0xFFFF a character takes two UTF-16 units: an a, an emoji and a b get the
        // positions 0, 1 and 3.
        position += code > 0xFFFF ? 2 : 1;
    }

    std::vector<RichLetter> letters;
    // White at the bottom stays, so back() is valid even after too many colour ends.
    std::vector<Color> colors{Color::White};
    int bold = 0;
    int position = 0;
};

}  // namespace

std::vector<RichLetter> ReadRichText(std::string_view text, bool rich) {
    return Reader().Read(text, rich);
}
