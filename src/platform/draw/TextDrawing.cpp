/*
 * Turns a laid out text into textured rectangles in the batch, one for each glyph that has pixels.
 * Draw compares the transform with what it noted in the layout at the last call and picks
 * whole-pixel or gliding placement. Both ways get their bitmaps from Find, which rasterises a
 * glyph on a miss, and again once the atlas no longer holds its region.
 */
#include "platform/draw/TextDrawing.h"

#include <algorithm>
#include <cmath>

#include "platform/draw/Fonts.h"
#include "platform/draw/GpuTexture.h"

namespace {

constexpr int MaxGlyphSize = 160;  // pixels; larger ones are stretched

// White with the coverage as alpha, so that one bitmap serves for all text colours.
Pixels White(const Fonts::Bitmap& bitmap) {
    Pixels pixels{bitmap.width, bitmap.height, {}};
    pixels.rgba.reserve(bitmap.coverage.size() * 4);
    for (uint8_t coverage : bitmap.coverage) pixels.rgba.insert(pixels.rgba.end(), {255, 255, 255, coverage});
    return pixels;
}

}  // namespace

const TextDrawing::CachedGlyph& TextDrawing::Find(const TextLayout::Glyph& glyph, int size, int quarter) {
    // Size must stay below 4096 and quarter below 16, or the fields overlap: size 36 and quarter 2
    // give 578 in the low 16 bits.
    uint64_t key =
        uint64_t(glyph.font) << 48 | uint64_t(glyph.index) << 16 | uint64_t(size) << 4 | uint64_t(quarter);
    CachedGlyph& cached = cache[key];
    // A glyph without pixels, such as a blank, never gets a place in the atlas. Its width of 0
    // tells it from a new entry only together with the generation.
    bool isEmpty = cached.region.generation != 0 && cached.width == 0;
    if (isEmpty || atlas.IsCurrent(cached.region)) return cached;

    Fonts::Bitmap bitmap = Fonts::Draw(glyph.font, glyph.index, float(size), float(quarter) / 4);
    cached = {{0, 1, {}}, bitmap.left, bitmap.top, bitmap.width, bitmap.height};
    if (bitmap.width > 0) cached.region = atlas.Add(White(bitmap), Atlas::Edge::Transparent);
    return cached;
}

void TextDrawing::Draw(const TextLayout& text, const Matrix& transform, Color color,
                       const Material* material) {
    if (text.Glyphs().empty()) return;
    float scale = transform.y.Length();
    Vector2 origin(transform.origin);
    bool isAxisAligned = transform.x.y == 0 && transform.y.x == 0 && transform.x.x > 0 &&
                         std::abs(transform.x.x - transform.y.y) < 1e-3f * scale;
    // Any change since the last call counts as motion, so a text that stops is sharp again from
    // the second call at the same spot. A new layout has a drawnScale of 0 and counts as resting.
    bool isAtRest = text.drawnScale == 0 || (text.drawnScale == scale && text.drawnAt == origin);
    text.drawnScale = scale;
    text.drawnAt = origin;

    bool isSharp = isAxisAligned && isAtRest && text.Glyphs().front().size * scale <= MaxGlyphSize;
    if (isSharp)
        DrawSharp(text, origin, scale, color, material);
    else
        DrawGliding(text, transform, scale, color, material);
}

void TextDrawing::DrawSharp(const TextLayout& text, Vector2 origin, float scale, Color color,
                            const Material* material) {
    for (const TextLayout::Glyph& glyph : text.Glyphs()) {
        int size = std::max(int(std::lround(glyph.size * scale)), 1);
        // The eighth makes the cut to quarters round to the nearest: 10.3 gives column 10 and
        // quarter 1, 10.9 gives column 11 and quarter 0.
        float x = origin.x + glyph.position.x * scale + 0.125f;
        float y = std::round(origin.y - glyph.position.y * scale);
        float column = std::floor(x);
        const CachedGlyph& cached = Find(glyph, size, std::min(int((x - column) * 4), 3));
        if (cached.width == 0) continue;

        float width = float(cached.width), height = float(cached.height);
        // Here y points up: a baseline at 100 with top -20 and height 25 gives a rect from 95 to
        // 120.
        Rect rect{column + float(cached.left), y - float(cached.top) - height, width, height};
        batch.Use(GpuTexture::Of(*atlas.PageOf(cached.region)).State(), material);
        batch.AddRect(Matrix(), rect, cached.region.part, color * glyph.color);
    }
}

void TextDrawing::DrawGliding(const TextLayout& text, const Matrix& transform, float scale, Color color,
                              const Material* material) {
    for (const TextLayout::Glyph& glyph : text.Glyphs()) {
        // Rounded up, so that bitmaps shrink rather than grow up to the limit; the 0.01 keeps
        // 36.001 from becoming 37.
        int size = std::clamp(int(std::ceil(glyph.size * scale - 0.01f)), 1, MaxGlyphSize);
        const CachedGlyph& cached = Find(glyph, size, 0);
        if (cached.width == 0) continue;

        // Half a pixel more on each side, where the glyph has faded out.
        const Rect& part = cached.region.part;
        float pixelX = part.width / float(cached.width), pixelY = part.height / float(cached.height);
        Rect wider{part.x - pixelX / 2, part.y - pixelY / 2, part.width + pixelX, part.height + pixelY};
        // Text units for each bitmap pixel. Size 36 at scale 10 would need 360 pixels but gets
        // 160, so this is 0.225.
        float unit = glyph.size / float(size);
        float width = float(cached.width + 1) * unit, height = float(cached.height + 1) * unit;
        Rect rect{glyph.position.x + (float(cached.left) - 0.5f) * unit,
                  -glyph.position.y - (float(cached.top) - 0.5f) * unit - height, width, height};
        batch.Use(GpuTexture::Of(*atlas.PageOf(cached.region)).State(), material);
        batch.AddRect(transform, rect, wider, color * glyph.color);
    }
}
