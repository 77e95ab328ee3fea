#include "hidden_object/level/units/LightningBolt.h"

#include <array>

#include "platform/base/Time.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(LightningBolt)

static constexpr int Segments = 24;

// -1 to 1, from a hash of both numbers: always the same for the same ones, so the bolt needs no memory.
static float Noise(uint32_t moment, uint32_t joint) {
    uint32_t mixed = (moment * 73856093u) ^ (joint * 19349663u);
    mixed = (mixed ^ (mixed >> 13)) * 1274126177u;
    return float((mixed ^ (mixed >> 16)) & 0xffff) / 32767.5f - 1;
}

// How far it strays at a joint: wide bends, and small ones on top. The ends stay where they are.
static float Bend(uint32_t moment, int joint) {
    constexpr int wide = 6;  // joints
    auto corner = [&](int i) { return i == 0 || i == Segments ? 0 : Noise(moment / 2, uint32_t(i)); };
    if (joint == Segments) return 0;
    int before = joint / wide * wide;
    float part = float(joint - before) / wide;
    float small = joint == 0 ? 0 : Noise(moment, uint32_t(joint) + Segments);
    return corner(before) * (1 - part) + corner(before + wide) * part + small * 0.4f;
}

namespace {

struct Joint {
    Vector2 middle, side;  // half the width
    Color color;
};
using Joints = std::array<Joint, Segments + 1>;

// A strip along the bolt, between two positions across it: 0 is its middle, 1 its edge.
template <class ColorOf>
void AddStrip(std::vector<Vertex>& vertices, const Joints& joints, float left, float right, ColorOf colorOf) {
    auto vertex = [&](const Joint& joint, float across) {
        return Vertex{joint.middle + joint.side * across, {}, colorOf(joint.color, across)};
    };
    for (int i = 0; i < Segments; ++i) {
        Vertex quad[] = {vertex(joints[i], left), vertex(joints[i + 1], left), vertex(joints[i + 1], right),
                         vertex(joints[i], right)};
        for (int index : {0, 1, 2, 0, 2, 3}) vertices.push_back(quad[index]);
    }
}

// A glow that fades to both sides, and a white core.
std::vector<Vertex> VerticesOf(const Joints& joints) {
    std::vector<Vertex> vertices;
    vertices.reserve(Segments * 3 * 6);
    auto glow = [](Color color, float across) { return across == 0 ? color : color.WithAlpha(0); };
    AddStrip(vertices, joints, -1.5f, 0, glow);
    AddStrip(vertices, joints, 0, 1.5f, glow);
    AddStrip(vertices, joints, -0.15f, 0.15f,
             [](Color color, float) { return Color::White.WithAlpha(color.a); });
    return vertices;
}

}  // namespace

void LightningBolt::Draw(const Matrix& view, float alpha) {
    constexpr double jumps = 20;  // a second
    Vector2 a(view.Point(from ? from->Position() : start)), b(view.Point(to ? to->Position() : end));
    float length = (b - a).Length(), unit = view.y.Length();  // pixels
    if (length == 0) return;
    Vector2 across = Vector2{a.y - b.y, b.x - a.x} / length;
    float reach = std::min(length / 12, unit * 0.35f);
    uint32_t moment = uint32_t(Time::RealNow() * jumps);

    Joints joints;
    for (int i = 0; i <= Segments; ++i) {
        float part = float(i) / Segments;
        Color tint = Lerp(startColor, endColor, part) * color;
        joints[i] = {a + (b - a) * part + across * (Bend(moment, i) * reach),
                     across * (unit / 2 * (startWidth + (endWidth - startWidth) * part)),
                     tint.WithAlpha(tint.a * alpha)};
    }
    Renderer::DrawTriangles(nullptr, VerticesOf(joints), material.get());
}
