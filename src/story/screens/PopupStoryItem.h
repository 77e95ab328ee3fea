#pragma once

#include "economy/player/Price.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonExtension.h"

enum class AdsStatus;

ENUM(PopupStoryItemType, KEY, TIME_TRAVEL, PLATINUM_KEY)

// Something that the player may take along into a chapter. Who has none of it gets one for a film, or at the
// shops' price. Taking it along spends nothing.
class PopupStoryItem : public Component {
public:
    CLASS(PopupStoryItem, Component)
    FIELDS(type, popupStoryItemButton, popupStoryItemSelectedGO, popupStoryItemAmountText,
           popupStoryItemBuyPanelGO, popupStoryItemBuyAdsButton, popupStoryItemBuyVivuzivButton,
           popupStoryItemVivuzivPriceText, priceIcon, label)

    void UpdateUI();
    void Select(bool select);
    bool IsSelected() const { return popupStoryItemSelectedGO->IsActiveSelf(); }
    int Amount() const;  // that the player has

    Event<> OnPressed, OnAdded;

    PopupStoryItemType type = PopupStoryItemType::KEY;
    Ref<Button> popupStoryItemButton, popupStoryItemBuyAdsButton;
    Ref<ButtonExtension> popupStoryItemBuyVivuzivButton;
    Ref<SceneObject> popupStoryItemSelectedGO;  // a mark
    Ref<Text> popupStoryItemAmountText;         // without the one that is selected
    Ref<SceneObject> popupStoryItemBuyPanelGO;
    Ref<Text> popupStoryItemVivuzivPriceText;
    Ref<Image> priceIcon;
    Ref<Text> label;  // what it is good for

protected:
    void Awake() override;

private:
    void ShowAmount();
    void BuyWithAd();
    void OnAdEnded(AdsStatus status);
    Price PriceOfOne() const;
    std::string Name() const;
    void OnClickPopupStoryItemBuyVivuzivButton();
    void Buy(Price price);
    void AddStoryItem();
};
