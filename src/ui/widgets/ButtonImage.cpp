/*
 * Swaps the sprite and marks the layout dirty, as the new one may differ in size.
 */
#include "ui/widgets/ButtonImage.h"

#include "platform/ui/Layout.h"

REGISTER_CLASS(ButtonImage)

void ButtonImage::SetSprite(std::shared_ptr<Sprite> sprite) {
    GetComponent<Image>()->sprite = std::move(sprite);
    Layout::MarkDirty(object);
}
