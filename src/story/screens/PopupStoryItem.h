#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

enum class AdsStatus;

ENUM(PopupStoryItemType, KEY, TIME_TRAVEL, PLATINUM_KEY)

// Something that the player may take along into a chapter. Who has none of it gets one for a rewarded ad or
// one Vivuziv. Taking it along spends nothing.
class PopupStoryItem : public Component {
public:
    CLASS(PopupStoryItem, Component)
    FIELDS(type, popupStoryItemButton, popupStoryItemSelectedGO, popupStoryItemAmountText,
           popupStoryItemBuyPanelGO, popupStoryItemBuyAdsButton, popupStoryItemBuyVivuzivButton)

    void UpdateUI();
    void Select(bool select);
    bool IsSelected() const { return popupStoryItemSelectedGO->IsActiveSelf(); }
    int Amount() const;  // that the player has

    Event<> OnPressed, OnAdded;
    Event<> OnNotEnoughCurrency;  // to buy one

    PopupStoryItemType type = PopupStoryItemType::KEY;
    Ref<Button> popupStoryItemButton, popupStoryItemBuyAdsButton, popupStoryItemBuyVivuzivButton;
    Ref<SceneObject> popupStoryItemSelectedGO;  // a mark
    Ref<Text> popupStoryItemAmountText;         // without the one that is selected
    Ref<SceneObject> popupStoryItemBuyPanelGO;

protected:
    void Awake() override;

private:
    void BuyWithAd();
    void OnAdEnded(AdsStatus status);
    void OnClickPopupStoryItemBuyVivuzivButton();
    void AddStoryItem();
};
