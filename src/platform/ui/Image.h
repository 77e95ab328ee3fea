#pragma once

#include "platform/draw/Sprite.h"
#include "platform/ui/Graphic.h"

ENUM(FillMethod, Right, Left, Up, Down, Clockwise)  // the way it grows

// A sprite stretched over the rectangle, as a 9-slice when it has a border. Without a sprite: a plain box.
class Image : public Graphic {
public:
    CLASS(Image, Graphic)
    FIELDS(sprite, fillAmount, fillMethod, keepAspect)

    std::shared_ptr<Sprite> sprite;
    float fillAmount = 1;  // the part that is shown, 0..1
    FillMethod fillMethod = FillMethod::Right;
    bool keepAspect = false;

    std::shared_ptr<Sprite> stateSprite;  // shown instead while the button it belongs to says so

    void ShowSprite(std::shared_ptr<Sprite> newSprite);  // null hides the whole object
    void SetNativeSize();
    // Draws a picture beforehand, in the size that this image is going to show it. See Sprite::Prepare.
    AsyncOperationPtr Prepare(const Sprite& picture) const;
    void Draw(const DrawContext& context) override;
    void PrepareToDraw(const DrawContext& context) override;
    float PreferredLength(Axis axis) override;

private:
    const Sprite* ShownSprite() const { return stateSprite ? stateSprite.get() : sprite.get(); }
    Rect ShownRect(const Rect& box) const;
};

// Any texture, above all one that is drawn into while the game runs.
class RawImage : public Graphic {
public:
    CLASS(RawImage, Graphic)
    FIELDS(texture)

    std::shared_ptr<Texture> texture;
    void Draw(const DrawContext& context) override;
};
