#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/base/Color.h"
#include "platform/base/Vector.h"
#include "platform/draw/ShaderProgram.h"
#include "platform/object/Matrix.h"

// A corner as the graphics card reads it.
struct Corner {
    Vector2 position;
    Vector2 uv;
    uint8_t color[4] = {};  // premultiplied

    void SetColor(Color straight);
};

struct SolidCorner {
    Corner corner;
    float depth;  // -1 is nearest, 1 furthest
};

// Collects shapes and sends them to the graphics card together: everything in a row that shares texture and
// material. Clipping cuts the shapes themselves and so never ends a batch.
class Batch {
public:
    Batch();
    ~Batch();

    void SetTarget(Vector2 size, bool rowsFromTop);
    void SetClip(const Rect& area) { clip = area; }  // within the target
    void SetMask(uint32_t texture) { mask = texture; }
    uint32_t Texture() const { return current.texture; }

    void Use(uint32_t texture, const Material* material);
    bool IsOutside(const Matrix& place, const Rect& rect) const;
    void Add(const Corner* corners, int count);  // around a convex shape
    // `part` of the texture (0..1, upper left origin) on a rectangle.
    void AddRect(const Matrix& place, const Rect& rect, const Rect& part, Color color);
    void AddSolid(std::span<const SolidCorner> corners);  // three each; drawn at once, without clipping
    void Flush();

    int flushes = 0;

private:
    struct State {
        uint32_t texture = 0, mask = 0;
        const Material* material = nullptr;
        bool operator==(const State&) const = default;
    };

    bool IsOutside(const Corner* corners, int count) const;
    void AddClipped(const Corner* corners, int count);
    void AddWhole(const Corner* corners, int count);
    void BindCurrent(size_t cornerSize);

    ShaderPrograms programs;
    std::vector<Corner> corners;  // four for each quad
    State current;
    uint32_t mask = 0;
    Rect clip;
    float toTarget[4] = {}, maskPlace[4] = {};
    uint32_t cornerBuffer = 0, indexBuffer = 0;
};
