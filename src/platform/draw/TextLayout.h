#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Color.h"
#include "platform/base/Vector.h"
#include "platform/reflect/Enum.h"

ENUM(TextAlign, Left, Center, Right)
ENUM(TextVerticalAlign, Top, Middle, Bottom)

struct TextStyle {
    std::string font = "body";  // a name from content/fonts.json
    float size = 36;
    bool rich = true;  // reads <b>, <color=#RRGGBB>, <br>; else shows them as typed
    bool wrap = true;
    float lineSpacing = 1;
    TextAlign align = TextAlign::Left;
    TextVerticalAlign verticalAlign = TextVerticalAlign::Top;

    bool operator==(const TextStyle&) const = default;
};

// A text shaped into glyphs and lines. Needs no graphics, so sizes are known immediately. Lines break at
// blanks, and inside of words that are longer than a line. Blanks at the end of a line take no room.
class TextLayout {
public:
    struct Glyph {
        uint32_t font;  // as the font table numbers them
        uint32_t index;
        float size;
        Vector2 position;  // baseline origin from the box's upper left corner, y down
        Color color;       // multiplied with the text's
        int character;     // UTF-16 position in the text as shown
    };

    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle& style, Vector2 box);  // 0: no limit

    const std::vector<Glyph>& Glyphs() const { return glyphs; }
    Vector2 Size() const { return size; }  // what the lines need
    int LineCount() const { return lineCount; }
    TextLayout Beginning(int characters) const;  // only its first letters, where they stand in the whole
    Vector2 CaretAt(int character) const;  // the middle of the line's height, before this UTF-16 position

private:
    friend class TextSetter;
    friend class TextDrawing;
    std::vector<Glyph> glyphs;
    std::vector<Vector2> carets;
    Vector2 size;
    int lineCount = 0;

    // Where it was drawn last: letters of a text at rest are put on whole pixels.
    mutable Vector2 drawnAt;
    mutable float drawnScale = 0;
};
