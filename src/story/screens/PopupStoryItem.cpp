/*
 * Shows how many of one item the player has and adds one for an ad or for Vivuziv. The type
 * decides which count is read in Amount() and which is raised in AddStoryItem(), and the two have
 * to match. Selection lives only in the active flag of the mark, and changing it does not touch
 * the save.
 */
#include "story/screens/PopupStoryItem.h"

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(PopupStoryItem)

using enum PopupStoryItemType;

void PopupStoryItem::Awake() {
    popupStoryItemButton->OnClick += {this, [this] { OnPressed(); }};
    popupStoryItemBuyAdsButton->OnClick += {this, &PopupStoryItem::BuyWithAd};
    popupStoryItemBuyVivuzivButton->OnClick += {this, &PopupStoryItem::OnClickPopupStoryItemBuyVivuzivButton};
}

// Only the first time travel item counts here. Without one the amount is 0 and nothing is added.
static ActiveItem* FirstTravel() {
    const std::vector<ActiveItem*>& items = G::ActiveItem().TimeTravel.Items;
    return items.empty() ? nullptr : items.front();
}

int PopupStoryItem::Amount() const {
    if (type == KEY) return int(G::Player().Key());
    if (type == PLATINUM_KEY) return int(G::Player().PlatinumKey());
    const ActiveItem* travel = FirstTravel();
    return travel ? travel->NumOfItem() : 0;
}

void PopupStoryItem::UpdateUI() {
    int amount = Amount();
    // The selected one is taken off the display only: with 3 in the save and one selected, 2 are
    // shown.
    popupStoryItemAmountText->SetText(ToString(amount - IsSelected()));
    // A KEY can be pressed even at 0, the other types only when the player has one.
    popupStoryItemButton->interactable = type == KEY || amount > 0;
    popupStoryItemBuyPanelGO->SetActive(amount < 1);
}

void PopupStoryItem::Select(bool select) {
    popupStoryItemSelectedGO->SetActive(select);
    UpdateUI();
}

// ---- Getting more

void PopupStoryItem::BuyWithAd() {
    if (!G::UI()->IsBlocked()) G::ThirdParty()->Ads.ShowAdmobRewardedAd({this, &PopupStoryItem::OnAdEnded});
}

void PopupStoryItem::OnAdEnded(AdsStatus status) {
    CDebug::LogNotice("[PopupStoryItem].Ads Shown : ", status);
    // ExplainAdsStatus() decides whether the ad counts. On false nothing is added.
    if (!G::Popup()->ExplainAdsStatus(status)) return;
    G::Player().AddCurrencyValue(CurrencyType::Advertisement, -1);
    AddStoryItem();
}

void PopupStoryItem::OnClickPopupStoryItemBuyVivuzivButton() {
    if (G::UI()->IsBlocked()) return;
    // Checked before the deduction, so a player without Vivuziv only triggers the event.
    if (G::Player().InsufficientCurrency(CurrencyType::Vivuziv, 1)) return OnNotEnoughCurrency();
    G::Player().AddCurrencyValue(CurrencyType::Vivuziv, -1);
    AddStoryItem();
}

void PopupStoryItem::AddStoryItem() {
    PlayerSave& player = G::Player().Save();
    if (type == KEY) ++player.Key;
    if (type == PLATINUM_KEY) ++player.PlatinumKey;
    if (ActiveItem* travel = type == TIME_TRAVEL ? FirstTravel() : nullptr) ++travel->Save().NumOfItem;
    G::UI()->UpdatePanelStatusPlayer();
    OnAdded();
}
