#pragma once

#include "platform/draw/Sprite.h"
#include "platform/draw/WorldGraphic.h"

// A sprite in the world, one unit for each of its pixels, around the object's pivot.
class SpriteRenderer : public WorldGraphic {
public:
    CLASS(SpriteRenderer, WorldGraphic)
    FIELDS(sprite, onlyInMasks)

    std::shared_ptr<Sprite> sprite;  // null: nothing
    bool onlyInMasks = false;        // visible only where a SpriteMask is

    void Draw(const Matrix& view, float alpha) override;
};

// Opens a view onto sprites that are visible only inside of masks. Not seen itself.
class SpriteMask : public Component {
public:
    CLASS(SpriteMask, Component)
    FIELDS(sprite)

    std::shared_ptr<Sprite> sprite;

    // All active masks as the view sees them, for Renderer::SetMask; null when there are none.
    static const Texture* DrawAll(const Matrix& view);

protected:
    void OnEnable() override;
    void OnDisable() override;
};
