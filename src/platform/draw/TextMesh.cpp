/*
 * Keeps a layout for as long as text and style stay the same, and draws it with its pivot on the
 * object's position.
 */
#include "platform/draw/TextMesh.h"

#include "platform/draw/Renderer.h"

REGISTER_CLASS(TextMesh)

void TextMesh::Draw(const Matrix& view, float alpha) {
    if (text.empty()) return;
    TextStyle style{.font = font, .size = fontSize, .rich = rich, .wrap = false, .align = align};
    if (setText != text || setStyle != style) {
        layout = TextLayout(text, style, {});
        setText = text;
        setStyle = std::move(style);
    }
    Matrix transform = view * object->LocalToWorld();
    Vector2 size = layout.Size(), pivot = object->Pivot();
    // A layout starts at its upper left corner, so the origin moves there: 200 by 50 with a
    // centred pivot gives (-100, 25).
    transform.origin = transform.Point({-size.x * pivot.x, size.y * (1 - pivot.y)});
    Renderer::DrawText(layout, transform, color.WithAlpha(color.a * alpha), material.get());
}
