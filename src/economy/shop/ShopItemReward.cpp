/*
 * Puts a sprite and an amount on a small reward card.
 */
#include "economy/shop/ShopItemReward.h"

#include "menus/UIManager.h"
#include "platform/draw/Atlas.h"

REGISTER_CLASS(ShopItemReward)

void ShopItemReward::Init(const std::string& spriteName, const std::string& amount) {
    const auto& atlas = G::UI()->atlasUI;
    // Without an atlas the sprite is null, but the amount is still written.
    Init(atlas ? atlas->GetSprite(spriteName) : nullptr, amount);
}

void ShopItemReward::Init(std::shared_ptr<Sprite> sprite, const std::string& amount) {
    icon->ShowSprite(std::move(sprite));
    textAmount->SetText(amount);
}
