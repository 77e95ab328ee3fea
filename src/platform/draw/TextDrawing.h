#pragma once

#include <unordered_map>

#include "platform/draw/Atlas.h"
#include "platform/draw/Batch.h"
#include "platform/draw/TextLayout.h"
#include "platform/object/Matrix.h"

// Draws texts from a cache of glyphs in the atlas. A text at rest has its glyphs on whole pixels, each
// rasterised for its subpixel position, and is as sharp as can be. One that moves or grows glides instead.
class TextDrawing {
public:
    TextDrawing(Atlas& sharedAtlas, Batch& sharedBatch) : atlas(sharedAtlas), batch(sharedBatch) {}

    void Draw(const TextLayout& text, const Matrix& transform, Color color, const Material* material);

private:
    struct CachedGlyph {
        Atlas::Region region;
        int left = 0, top = 0, width = 0, height = 0;  // pixels; `top` counts downwards from the baseline
    };
    const CachedGlyph& Find(const TextLayout::Glyph& glyph, int size, int quarter);

    void DrawSharp(const TextLayout& text, Vector2 origin, float scale, Color color,
                   const Material* material);
    void DrawGliding(const TextLayout& text, const Matrix& transform, float scale, Color color,
                     const Material* material);

    Atlas& atlas;
    Batch& batch;
    std::unordered_map<uint64_t, CachedGlyph> cache;
};
