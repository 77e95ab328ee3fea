#pragma once

#include <span>

#include "platform/draw/DrawList.h"
#include "platform/object/Matrix.h"

class Material;
class ShaderPrograms;

// Adds shapes to a list so that it has few runs. Clipping cuts the shapes themselves and so never ends one.
class Batch {
public:
    explicit Batch(ShaderPrograms& sharedPrograms) : programs(sharedPrograms) {}

    void SetList(DrawList* target);                  // none: nothing may be added
    void SetClip(const Rect& area) { clip = area; }  // within the target
    void SetMask(TextureState texture) { mask = texture; }
    uint32_t Texture() const { return current.texture.id; }

    // A material without a shader adds its colour to what lies below.
    void Use(TextureState texture, const Material* material);
    bool IsOutside(const Matrix& transform, const Rect& rect) const;
    void Add(const GpuVertex* vertices, int count);  // around a convex shape
    // `part` of the texture (0..1, upper left origin) on a rectangle.
    void AddRect(const Matrix& transform, const Rect& rect, const Rect& part, Color color,
                 bool isOpaque = false);  // the part is; the colour may still let something through
    void AddSolid(std::span<const GpuSolidVertex> vertices);  // three each, without clipping

private:
    struct State {
        TextureState texture, mask;
        const Material* material = nullptr;
        bool operator==(const State&) const = default;
    };

    bool IsOutside(const GpuVertex* vertices, int count) const;
    void AddClipped(const GpuVertex* vertices, int count);
    void AddWhole(const GpuVertex* vertices, int count);
    void EndCommand();
    void AddRun(int first, int count, bool isSolid);

    ShaderPrograms& programs;
    DrawList* list = nullptr;
    int runStart = 0;
    State current;
    bool additive = false;  // ends no run
    TextureState mask;
    Rect clip;
};
