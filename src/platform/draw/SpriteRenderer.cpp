#include "platform/draw/SpriteRenderer.h"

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

void DrawAtPivot(const Sprite* sprite, const SceneObject& object, const Matrix& view, Color color,
                 const Material* material) {
    Vector2 size{float(sprite->Width()), float(sprite->Height())}, corner = -object.Pivot() * size;
    Renderer::DrawSprite(sprite, view * object.LocalToWorld(), {corner.x, corner.y, size.x, size.y}, color,
                         material);
}

}  // namespace

void SpriteRenderer::Draw(const Matrix& view, float alpha) {
    if (!sprite) return;
    const Texture* mask = onlyInMasks ? SpriteMask::DrawAll(view) : nullptr;
    if (onlyInMasks && !mask) return;
    Renderer::SetMask(mask);
    DrawAtPivot(sprite.get(), *object, view, color.WithAlpha(color.a * alpha), material.get());
    Renderer::SetMask(nullptr);
}

void SpriteMask::OnEnable() {
    masks->active.push_back(this);
}
void SpriteMask::OnDisable() {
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
    masks->drawnFrame = Time::FrameCount();
    masks->drawnView = view;

    Renderer::Begin(0, 0, Color::Clear, drawn.get());
    for (SpriteMask* mask : masks->active)
        if (mask->sprite) DrawAtPivot(mask->sprite.get(), *mask->object, view, Color::White, nullptr);
    Renderer::End();
    return drawn.get();
}
