#include "hidden_object/level/units/LightningBolt.h"

#include <array>
#include <cmath>

#include "platform/base/Time.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(LightningBolt)

// Where the bolt bends at each moment, -1 to 1: always the same at the same time, without a memory.
static float Bend(uint32_t moment, uint32_t joint) {
    uint32_t mixed = (moment * 73856093u) ^ (joint * 19349663u);
    mixed = (mixed ^ (mixed >> 13)) * 1274126177u;
    return float((mixed ^ (mixed >> 16)) & 0xffff) / 32767.5f - 1;
}

void LightningBolt::Draw(const Matrix& view, float alpha) {
    constexpr int pieces = 12;
    constexpr double jumps = 20;  // a second
    Vector2 a(view.Point(from ? from->Position() : start)), b(view.Point(to ? to->Position() : end));
    float length = (b - a).Length(), unit = view.y.Length();  // pixels
    if (length == 0) return;

    Vector2 across = Vector2{a.y - b.y, b.x - a.x} / length;
    float reach = std::min(length / 10, unit * 0.35f);
    uint32_t moment = uint32_t(Time::Now() * jumps);
    Color tint = color.WithAlpha(color.a * alpha);

    struct Joint {
        Vector2 left, right;
        Color color;
    };
    auto jointAt = [&](int i) {
        float part = float(i) / pieces;
        float bend = i == 0 || i == pieces ? 0 : Bend(moment, uint32_t(i)) * reach;
        Vector2 middle = a + (b - a) * part + across * bend;
        Vector2 side = across * (unit / 2 * (startWidth + (endWidth - startWidth) * part));
        return Joint{middle - side, middle + side, Lerp(startColor, endColor, part) * tint};
    };
    std::array<Vertex, pieces * 6> corners;
    Joint last = jointAt(0);
    for (int i = 0; i < pieces; ++i) {
        Joint next = jointAt(i + 1);
        Vertex a1{last.left, {0, 1}, last.color}, a2{last.right, {0, 0}, last.color};
        Vertex b1{next.left, {1, 1}, next.color}, b2{next.right, {1, 0}, next.color};
        const Vertex piece[] = {a1, b1, b2, a1, b2, a2};
        std::copy(std::begin(piece), std::end(piece), corners.begin() + i * 6);
        last = next;
    }
    Renderer::DrawTriangles(nullptr, corners, material.get());
}
