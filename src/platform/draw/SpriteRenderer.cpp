/*
 * Draws sprites around their object's pivot and limits those with `onlyInMasks` to the active
 * masks. Enabled masks stand in a shared list. The first masked sprite of a frame has them all
 * drawn into one texture, which later sprites reuse as long as view and target size stay the same.
 * Each masked sprite is then drawn once for each separate area that masks cover, clipped to it,
 * with that texture set as the mask.
 */
#include "platform/draw/SpriteRenderer.h"

#include <algorithm>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(SpriteRenderer)
REGISTER_CLASS(SpriteMask)

namespace {

struct Masks {
    std::vector<SpriteMask*> active;
    std::shared_ptr<RenderTexture> drawn;
    // What it shows: drawn once a frame for all sprites.
    long drawnFrame = -1;
    Matrix drawnView;
};
PerGame<Masks> masks;

Rect AtPivot(const Sprite& sprite, const SceneObject& object) {
    // The pivot is a fraction of the size: (0.5, 0.5) on a sprite of 100 x 40 puts the corner at
    // (-50, -20).
    Vector2 size{float(sprite.Width()), float(sprite.Height())}, corner = -object.Pivot() * size;
    return {corner.x, corner.y, size.x, size.y};
}

void DrawAtPivot(const Sprite& sprite, const SceneObject& object, const Matrix& view, Color color,
                 const Material* material) {
    Renderer::DrawSprite(&sprite, view * object.LocalToWorld(), AtPivot(sprite, object), color, material);
}

// Target pixels that hold all masks. None belongs to two areas.
std::vector<Rect> MaskedAreas(const Matrix& view) {
    std::vector<Rect> areas;
    for (const SpriteMask* mask : masks->active) {
        if (!mask->sprite) continue;
        Rect area = (view * mask->object->LocalToWorld()).Bounds(AtPivot(*mask->sprite, *mask->object));
        auto touches = [&](const Rect& other) { return area.Intersects(other); };
        // A union may touch an area that was passed before, so the search starts again after each
        // one. If two areas overlapped, a half transparent sprite would be blended twice there.
        for (auto other = areas.end(); (other = std::ranges::find_if(areas, touches)) != areas.end();) {
            area = area.Union(*other);
            areas.erase(other);
        }
        areas.push_back(area);
    }
    return areas;
}

}  // namespace

void SpriteRenderer::Draw(const Matrix& view, float alpha) {
    if (!sprite) return;
    const Texture* mask = onlyInMasks ? SpriteMask::DrawAll(view) : nullptr;
    // Without an active mask there is no place where the sprite could be seen.
    if (onlyInMasks && !mask) return;
    Color shown = color.WithAlpha(color.a * alpha);
    if (!mask) return DrawAtPivot(*sprite, *object, view, shown, material.get());

    // It may be as large as the screen, and most of it is hidden.
    Renderer::SetMask(mask);
    for (const Rect& area : MaskedAreas(view)) {
        Renderer::PushClip(area);
        DrawAtPivot(*sprite, *object, view, shown, material.get());
        Renderer::PopClip();
    }
    Renderer::SetMask(nullptr);
}

void SpriteMask::OnEnable() {
    masks->active.push_back(this);
}
void SpriteMask::OnDisable() {
    // The list holds plain pointers, so a mask must leave it before it is destroyed.
    std::erase(masks->active, this);
}

const Texture* SpriteMask::DrawAll(const Matrix& view) {
    if (masks->active.empty()) return nullptr;
    Vector2 size = Renderer::TargetSize();
    std::shared_ptr<RenderTexture>& drawn = masks->drawn;
    if (!drawn || drawn->Width() != int(size.x) || drawn->Height() != int(size.y))
        drawn = std::make_shared<RenderTexture>(size.x, size.y);
    else if (masks->drawnFrame == Time::FrameCount() && masks->drawnView == view)
        return drawn.get();
    // Reached for a new texture as well, even in the same frame, as its content has yet to be
    // drawn.
    masks->drawnFrame = Time::FrameCount();
    masks->drawnView = view;

    Renderer::Begin(0, 0, Color::Clear, drawn.get());
    for (SpriteMask* mask : masks->active)
        if (mask->sprite) DrawAtPivot(*mask->sprite, *mask->object, view, Color::White, nullptr);
    Renderer::End();
    return drawn.get();
}
