#pragma once

#include "platform/draw/TextLayout.h"
#include "platform/ui/Graphic.h"

// A text in the UI. Its object's rectangle is the box it is set in.
class Text : public Graphic {
public:
    CLASS(Text, Graphic)
    FIELDS(text, font, fontSize, smallestSize, rich, wrap, lineSpacing, align, verticalAlign, margins)

    const std::string& GetText() const { return text; }
    void SetText(std::string text);  // raises the two events when the content becomes different
    // For a text that appears letter by letter: what it will be. It takes the room that this needs, and each
    // letter appears where it will stay. Ends when the text gets content that is not the beginning of it.
    void SetWhole(std::string whole);

    std::string font = "body";
    float fontSize = 36;
    float smallestSize = 0;  // auto-size: a text too long for its box shrinks down to this; 0: never
    bool rich = true;  // reads <b>, <color=#RRGGBB> and <br>; switch it off for texts that players wrote
    bool wrap = true;
    float lineSpacing = 1;
    TextAlign align = TextAlign::Center;
    TextVerticalAlign verticalAlign = TextVerticalAlign::Middle;
    struct Margins {
        float left = 0, top = 0, right = 0, bottom = 0;
        FIELDS(left, top, right, bottom)
    } margins;

    // Right immediately after SetText, also while nothing is shown. Margins are included.
    float PreferredWidth();   // on one line, unless it breaks itself
    float PreferredHeight();  // at the present width
    float PreferredLength(Axis axis) override;

    // Where a caret before this UTF-16 position stands, in the object's own space: the middle of the line.
    Vector2 CaretPosition(int character);

    Event<Text*> OnChanged;
    static Event<Text*>& OnAnyChanged();  // also when a text comes into being

    void Draw(const DrawContext& context) override;

protected:
    void Awake() override;

private:
    // A layout is kept until the text, its style or its box become different.
    struct Setting {
        std::string text;
        TextStyle style;
        float width = -1;
        TextLayout layout;
    };
    const TextLayout& Set(Setting& setting, float width);
    const TextLayout& SetInBox(const Rect& rect);
    const TextLayout& SetToFit(const Rect& rect);
    Vector2 UpperLeft(const Rect& rect, const TextLayout& layout) const;

    const std::string& Content() const { return whole.empty() ? text : whole; }

    std::string text;
    std::string whole;  // mostly empty
    Setting inBox, onOneLine, shrunk;
    Vector2 shrunkFor;  // the room that `shrunk` was made for
};
