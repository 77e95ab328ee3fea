#include "platform/draw/Batch.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int MaxQuads = 16384;  // as many as indices of 16 bits reach

// Mesa's software renderer has a fast way for upright rectangles. It misses them in calls with more corners
// than it takes in one go.
constexpr int QuadsInCall = 170;

enum Side { Left, Bottom, Right, Top };

// How far a point lies within one side of the area; below 0 it is outside.
float Within(const Rect& area, Side side, Vector2 p) {
    switch (side) {
        case Left: return p.x - area.x;
        case Bottom: return p.y - area.y;
        case Right: return area.x + area.width - p.x;
        default: return area.y + area.height - p.y;
    }
}

// Always measured from the corner inside, so that both ends of an upright edge come out exactly alike.
Corner Cut(const Corner& inside, const Corner& outside, float within, float beyond) {
    float t = within / (within - beyond);
    Corner cut;
    cut.position = inside.position + (outside.position - inside.position) * t;
    cut.uv = inside.uv + (outside.uv - inside.uv) * t;
    for (int i = 0; i < 4; ++i)
        cut.color[i] = uint8_t(std::lround(inside.color[i] + (outside.color[i] - inside.color[i]) * t));
    return cut;
}

std::array<Corner, 4> CornersOf(const Matrix& place, const Rect& rect, const Rect& part) {
    float right = rect.x + rect.width, top = rect.y + rect.height;
    float partRight = part.x + part.width, partBottom = part.y + part.height;
    return {{{Vector2(place.Point({rect.x, rect.y})), {part.x, partBottom}},
             {Vector2(place.Point({right, rect.y})), {partRight, partBottom}},
             {Vector2(place.Point({right, top})), {partRight, part.y}},
             {Vector2(place.Point({rect.x, top})), {part.x, part.y}}}};
}

const void* Place(size_t offset) {
    return reinterpret_cast<const void*>(offset);
}

}  // namespace

void Corner::SetColor(Color c) {
    float alpha = std::clamp(c.a, 0.0f, 1.0f) * 255;
    color[0] = uint8_t(std::clamp(c.r, 0.0f, 1.0f) * alpha + 0.5f);
    color[1] = uint8_t(std::clamp(c.g, 0.0f, 1.0f) * alpha + 0.5f);
    color[2] = uint8_t(std::clamp(c.b, 0.0f, 1.0f) * alpha + 0.5f);
    color[3] = uint8_t(alpha + 0.5f);
}

Batch::Batch() {
    std::vector<uint16_t> indices;
    indices.reserve(MaxQuads * 6);
    for (int quad = 0; quad < MaxQuads; ++quad)
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(quad * 4 + corner));
    glGenBuffers(1, &indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &cornerBuffer);
    corners.reserve(MaxQuads * 4);
}

Batch::~Batch() {
    glDeleteBuffers(1, &cornerBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void Batch::SetTarget(Vector2 size, bool rowsFromTop) {
    toTarget[0] = 2 / size.x;
    toTarget[1] = (rowsFromTop ? -2 : 2) / size.y;
    toTarget[2] = -1;
    toTarget[3] = rowsFromTop ? 1 : -1;
    maskPlace[0] = 1 / size.x;
    maskPlace[1] = (rowsFromTop ? 1 : -1) / size.y;
    maskPlace[3] = rowsFromTop ? 0 : 1;
}

void Batch::Use(uint32_t texture, const Material* material) {
    State next{texture, mask, material};
    if (next == current) return;
    Flush();
    current = next;
}

bool Batch::IsOutside(const Corner* shape, int count) const {
    for (Side side : {Left, Bottom, Right, Top}) {
        bool anyInside = false;
        for (int i = 0; i < count; ++i) anyInside |= Within(clip, side, shape[i].position) > 0;
        if (!anyInside) return true;
    }
    return false;
}

bool Batch::IsOutside(const Matrix& place, const Rect& rect) const {
    return IsOutside(CornersOf(place, rect, {}).data(), 4);
}

void Batch::AddRect(const Matrix& place, const Rect& rect, const Rect& part, Color color) {
    std::array<Corner, 4> shape = CornersOf(place, rect, part);
    shape[0].SetColor(color);
    for (int i = 1; i < 4; ++i) std::copy_n(shape[0].color, 4, shape[i].color);
    Add(shape.data(), 4);
}

void Batch::Add(const Corner* shape, int count) {
    float right = clip.x + clip.width, top = clip.y + clip.height;
    bool isWhole = true;
    for (int i = 0; i < count; ++i) {
        Vector2 p = shape[i].position;
        isWhole &= p.x >= clip.x && p.y >= clip.y && p.x <= right && p.y <= top;
    }
    isWhole ? AddWhole(shape, count) : AddClipped(shape, count);
}

void Batch::AddClipped(const Corner* shape, int count) {
    if (IsOutside(shape, count)) return;
    constexpr int most = 16;
    Corner buffers[2][most];
    const Corner* from = shape;
    for (Side side : {Left, Bottom, Right, Top}) {
        Corner* to = buffers[side % 2];
        int kept = 0;
        for (int i = 0; i < count && kept < most - 2; ++i) {
            const Corner &a = from[i], &b = from[(i + 1) % count];
            float withinA = Within(clip, side, a.position), withinB = Within(clip, side, b.position);
            if (withinA >= 0) to[kept++] = a;
            if (withinA > 0 && withinB < 0) to[kept++] = Cut(a, b, withinA, withinB);
            if (withinA < 0 && withinB > 0) to[kept++] = Cut(b, a, withinB, withinA);
        }
        from = to;
        count = kept;
    }
    if (count >= 3) AddWhole(from, count);
}

// A fan of quads; the last one may be a triangle.
void Batch::AddWhole(const Corner* shape, int count) {
    for (int i = 1; i + 1 < count; i += 2) {
        if (corners.size() == size_t(MaxQuads) * 4) Flush();
        corners.insert(corners.end(), {shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, count - 1)]});
    }
}

// Program, textures and the buffer, whose elements begin with a Corner.
void Batch::BindCurrent(size_t cornerSize) {
    ++flushes;
    programs.For(current.material, current.mask).Use(current.material, toTarget, maskPlace);
    if (current.mask) {
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, current.mask);
        glActiveTexture(GL_TEXTURE0);
    }
    glBindTexture(GL_TEXTURE_2D, current.texture);

    glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer);
    auto stride = GLsizei(cornerSize);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, stride, Place(offsetof(Corner, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, Place(offsetof(Corner, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, Place(offsetof(Corner, color)));
}

void Batch::AddSolid(std::span<const SolidCorner> solid) {
    Flush();
    BindCurrent(sizeof(SolidCorner));
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(solid.size_bytes()), solid.data(), GL_STREAM_DRAW);
    glVertexAttribPointer(3, 1, GL_FLOAT, false, sizeof(SolidCorner), Place(offsetof(SolidCorner, depth)));
    glEnableVertexAttribArray(3);
    glEnable(GL_DEPTH_TEST);
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(solid.size()));
    glDisable(GL_DEPTH_TEST);
    glDisableVertexAttribArray(3);
}

void Batch::Flush() {
    if (corners.empty()) return;
    BindCurrent(sizeof(Corner));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Corner)), corners.data(),
                 GL_STREAM_DRAW);
    int quads = int(corners.size() / 4);
    for (int first = 0; first < quads; first += QuadsInCall)
        glDrawElements(GL_TRIANGLES, std::min(quads - first, QuadsInCall) * 6, GL_UNSIGNED_SHORT,
                       Place(size_t(first) * 12));
    corners.clear();
}
