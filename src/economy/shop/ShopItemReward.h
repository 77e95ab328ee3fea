#pragma once

#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// One of the things in a package, as a small icon with its amount.
class ShopItemReward : public Component {
public:
    CLASS(ShopItemReward, Component)
    FIELDS(icon, textAmount)

    void Init(const std::string& spriteName, const std::string& amount);  // from the UI's atlas
    void Init(std::shared_ptr<Sprite> sprite, const std::string& amount);

    Ref<Image> icon;
    Ref<Text> textAmount;
};
