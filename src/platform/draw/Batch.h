#pragma once

#include <span>

#include "platform/draw/DrawList.h"
#include "platform/object/Matrix.h"

class Material;
class ShaderPrograms;

// Adds shapes to a draw list in as few draw commands as possible. Clipping cuts the shapes themselves and so
// never ends one.
class Batch {
public:
    explicit Batch(ShaderPrograms& sharedPrograms) : programs(sharedPrograms) {}

    void SetList(DrawList* target);                  // null: nothing may be added
    void SetClip(const Rect& area) { clip = area; }  // within the target
    void SetMask(TextureState texture) { mask = texture; }
    uint32_t Texture() const { return current.texture.id; }

    // A material without a shader is additive: it adds its colour to what lies below.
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
    void AddCommand(int first, int count, bool isSolid);

    ShaderPrograms& programs;
    DrawList* list = nullptr;
    int commandStart = 0;
    State current;
    bool additive = false;  // ends no command
    TextureState mask;
    Rect clip;
};
