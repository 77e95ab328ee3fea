/*
 * Draws a line as two triangles, worked out at each call from where its ends are now, and skips it
 * when they coincide.
 */
#include "platform/draw/Line.h"

#include "platform/draw/Renderer.h"

REGISTER_CLASS(Line)

void Line::Draw(const Matrix& view, float alpha) {
    Vector2 a(view.Point(from ? from->Position() : start)), b(view.Point(to ? to->Position() : end));
    Vector2 along = b - a;
    float length = along.Length();
    if (length == 0) return;

    // Half a world unit in pixels, across the line: at 100 pixels a unit, width 0.2 gives 10 to
    // each side.
    Vector2 across = Vector2{-along.y, along.x} / length * (view.y.Length() / 2);
    Vector2 wideA = across * startWidth, wideB = across * endWidth;
    Color tint = color.WithAlpha(color.a * alpha), colorA = startColor * tint, colorB = endColor * tint;
    Vertex vertices[] = {{a - wideA, {0, 1}, colorA}, {b - wideB, {1, 1}, colorB},
                         {b + wideB, {1, 0}, colorB}, {a - wideA, {0, 1}, colorA},
                         {b + wideB, {1, 0}, colorB}, {a + wideA, {0, 0}, colorA}};
    Renderer::DrawTriangles(nullptr, vertices, material.get());
}
