/*
 * Sets a text in lines, keeps the result and draws it. Measuring and drawing both go through Set,
 * which lays out again only when content, style or width differ from what the given setting was
 * made for. While `whole` is there, it is what gets laid out, and `text` only decides how much of
 * it is drawn.
 */
#include "platform/ui/Text.h"

#include <algorithm>

#include "platform/base/PerGame.h"
#include "platform/draw/Renderer.h"
#include "platform/text/Utf8.h"
#include "platform/ui/Layout.h"

REGISTER_CLASS(Text)

static PerGame<Event<Text*>> anyChanged;

Event<Text*>& Text::OnAnyChanged() {
    return *anyChanged;
}

void Text::Awake() {
    anyChanged->Raise(this);
}

void Text::SetText(std::string newText) {
    if (newText == text) return;
    text = std::move(newText);
    // With "Hello" as the whole, "Hel" keeps it and "Hex" ends it. While it lasts the size comes
    // from the whole, so a further letter changes nothing for the layout around it.
    if (!whole.starts_with(text)) whole.clear();
    if (whole.empty()) Layout::MarkDirty(object);
    OnChanged.Raise(this);
    anyChanged->Raise(this);
}

void Text::SetWhole(std::string newWhole) {
    whole = std::move(newWhole);
    // The new whole is stored first: every string begins with "", so SetText empties the text
    // without clearing it.
    if (!whole.starts_with(text)) SetText("");
    Layout::MarkDirty(object);
}

// ---- Sizes

const TextLayout& Text::Set(Setting& setting, float width) {
    // Lines are set from the top; the whole is moved into position in the box when it is drawn.
    TextStyle style{font, fontSize, rich, wrap && width > 0, lineSpacing, align, TextVerticalAlign::Top};
    const std::string& content = Content();
    if (setting.width == width && setting.text == content && setting.style == style) return setting.layout;
    // Groups and fitters around it hear of a new size only here, as the style's fields are set directly.
    if (setting.width >= 0 && !(setting.style == style)) Layout::MarkDirty(object);
    setting = {content, style, width, TextLayout(content, style, {width, 0})};
    return setting.layout;
}

const TextLayout& Text::SetInBox(const Rect& rect) {
    // At least 1, since Set takes 0 as a request not to wrap.
    return Set(inBox, std::max(rect.width - margins.left - margins.right, 1.0f));
}

const TextLayout& Text::SetToFit(const Rect& rect) {
    Vector2 room{rect.width - margins.left - margins.right, rect.height - margins.top - margins.bottom};
    auto fits = [room](const TextLayout& layout) {
        return layout.Size().x <= room.x + 0.5f && layout.Size().y <= room.y + 0.5f;
    };
    const TextLayout& full = SetInBox(rect);
    if (smallestSize <= 0 || fits(full)) return full;
    // `shrunk` keeps the style of the full size, although its layout is smaller, so that it can be
    // compared with `inBox` here.
    if (shrunkFor == room && shrunk.text == inBox.text && shrunk.style == inBox.style) return shrunk.layout;

    shrunk = inBox;
    shrunkFor = room;
    // Steps of 5 percent: from 36 with a smallest size of 30 it tries 34.2, 32.49, 30.87 and 30,
    // and keeps 30 even if that is still too large.
    for (TextStyle style = inBox.style; style.size > smallestSize && !fits(shrunk.layout);) {
        style.size = std::max(style.size * 0.95f, smallestSize);
        shrunk.layout = TextLayout(inBox.text, style, {inBox.width, 0});
    }
    return shrunk.layout;
}

float Text::PreferredWidth() {
    return Set(onOneLine, 0).Size().x + margins.left + margins.right;
}
float Text::PreferredHeight() {
    return SetInBox(object->LocalRect()).Size().y + margins.top + margins.bottom;
}
float Text::PreferredLength(Axis axis) {
    return axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight();
}

// ---- Drawing

Vector2 Text::UpperLeft(const Rect& rect, const TextLayout& layout) const {
    float room = rect.height - margins.top - margins.bottom - layout.Size().y;
    // The part of the spare height that goes above the text: with 40 to spare and a share of 0.5
    // it starts 20 below the top margin.
    float share = float(int(verticalAlign)) / 2;
    return {rect.x + margins.left, rect.y + rect.height - margins.top - room * share};
}

Vector2 Text::CaretPosition(int character) {
    Rect rect = object->LocalRect();
    const TextLayout& layout = SetInBox(rect);
    Vector2 caret = layout.CaretAt(character);
    // The layout counts y downwards, the object's space upwards.
    return UpperLeft(rect, layout) + Vector2{caret.x, -caret.y};
}

void Text::Draw(const DrawContext& context) {
    Color shown = ShownColor(context);
    if (text.empty() || shown.a <= 0) return;
    const TextLayout& layout = SetToFit(context.rect);
    Matrix transform = context.transform;
    transform.origin = transform.Point(UpperLeft(context.rect, layout));
    if (whole.empty() || whole.size() == text.size())
        Renderer::DrawText(layout, transform, shown, material.get());
    else
        Renderer::DrawText(layout.Beginning(int(Utf8::Length(text))), transform, shown, material.get());
}
