#pragma once

#include "platform/ui/Text.h"
#include "ui/widgets/ButtonExtension.h"

class ActiveItem;
class Sprite;
enum class AdsStatus;

// Something that lets the player travel in time for a while: bought and used, or given for a rewarded ad.
class UITimeTravelItem : public Component {
public:
    CLASS(UITimeTravelItem, Component)
    FIELDS(buttonUse, buttonBuy, buttonAds, haveText, durationText, priceText, adsText, icon, activateImage,
           currencyIcon, iconSprites, activateSprites)

    void Init(ActiveItem& item, size_t index);
    void UpdateData();
    void ButtonPressedUse();
    void ButtonPressedBuy();
    void ButtonPressedWatchAds();

    Ref<ButtonExtension> buttonUse, buttonBuy, buttonAds;
    Ref<Text> haveText, durationText, priceText, adsText;
    Ref<Image> icon, activateImage, currencyIcon;
    std::vector<std::shared_ptr<Sprite>> iconSprites, activateSprites;  // by index; the last serves the rest

protected:
    void Awake() override;

private:
    void BuyTimeTravel(bool pay);  // what an ad has paid for works immediately
    void OnAdEnded(AdsStatus status);

    Ref<ActiveItem> item;
};
