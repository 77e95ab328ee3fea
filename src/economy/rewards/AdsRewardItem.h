#pragma once

#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// What a rewarded ad brings: icon and amount.
class AdsRewardItem : public Component {
public:
    CLASS(AdsRewardItem, Component)
    FIELDS(imageRewardedIcon, textAmountRewarded)

    void Init(std::shared_ptr<Sprite> icon, const std::string& amount);

    Ref<Image> imageRewardedIcon;
    Ref<Text> textAmountRewarded;
};
