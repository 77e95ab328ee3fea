/*
 * Shows one item as a row and handles its buttons for using it, buying it or watching an ad for
 * it. Init binds the row to its item and must come before UpdateData or any press, which both read
 * it. A confirmed purchase and a finished ad meet in BuyTimeTravel, where the flag tells them
 * apart.
 */
#include "story/screens/UITimeTravelItem.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UITimeTravelItem)

void UITimeTravelItem::Awake() {
    buttonUse->AddListener({this, &UITimeTravelItem::ButtonPressedUse});
    buttonBuy->AddListener({this, &UITimeTravelItem::ButtonPressedBuy});
    buttonAds->AddListener({this, &UITimeTravelItem::ButtonPressedWatchAds});
}

void UITimeTravelItem::Init(ActiveItem& newItem, size_t index) {
    item = &newItem;
    // With three sprites, index 5 gives min(5, 2) = 2, the last one. Both lists need at least one
    // sprite, as size() - 1 wraps around on zero.
    icon->ShowSprite(iconSprites[std::min(index, iconSprites.size() - 1)]);
    activateImage->sprite = activateSprites[std::min(index, activateSprites.size() - 1)];
    UpdateData();
}

static void Write(Text* text, const char* entry, Variants arguments = {}) {
    G::TableLocalization()->SetStringFormat(text, {"String-UI-Popup", entry, std::move(arguments)});
}

void UITimeTravelItem::UpdateData() {
    // The price alone picks the form of the row: above zero it offers use and purchase, otherwise
    // just the ad.
    bool isSold = item->Price() > 0, isOwned = item->NumOfItem() > 0;
    buttonAds->object->SetActive(!isSold);
    buttonUse->object->SetActive(isSold);
    buttonBuy->object->SetActive(isSold);
    haveText->object->SetActive(isSold);
    buttonUse->interactable = isOwned;
    activateImage->object->SetActive(isOwned);

    Write(haveText, "UIPopupTimeTravelItem_HaveDescription", {item->NumOfItem()});
    Write(adsText, "UIPopupTimeTravelItem_WatchAdsFreeText", {item->GetDurationText()});
    durationText->SetText(item->GetDurationText());
    priceText->SetText(ToString(int(item->Price())));
    currencyIcon->sprite = G::UI()->GetSpriteCurrency(item->CurrencyType());
}

void UITimeTravelItem::ButtonPressedUse() {
    // The button's state dates from the last UpdateData, so the count is read again here.
    if (G::UI()->IsBlocked() || item->NumOfItem() <= 0) return;
    G::ActiveItem().Activate(item);
    UpdateData();
}

void UITimeTravelItem::ButtonPressedBuy() {
    if (G::UI()->IsBlocked()) return;
    G::Popup()->ShowConfirmationBuyActiveItem(*item, {this, [this] { BuyTimeTravel(true); }});
}

void UITimeTravelItem::BuyTimeTravel(bool pay) {
    if (!G::ActiveItem().Buy(item, !pay))
        return G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Vivuziv);
    // The row of an ad item hides the use button, so the item has to be activated here.
    if (!pay) {
        G::ActiveItem().Activate(item);
        return G::Tracking()->DoTrack("UITimeTravelItemAds");
    }
    UpdateData();
    G::Tracking()->DoTrack("UITimeTravelItemVivuziv", {{"Value", item->Price()}});
}

void UITimeTravelItem::ButtonPressedWatchAds() {
    if (G::UI()->IsBlocked()) return;
    G::ThirdParty()->Ads.ShowAdmobRewardedAd({this, &UITimeTravelItem::OnAdEnded});
}

void UITimeTravelItem::OnAdEnded(AdsStatus status) {
    CDebug::LogNotice("[UITimeTravelItem].Ads Shown : ", status);
    if (G::Popup()->ExplainAdsStatus(status)) BuyTimeTravel(false);
}
