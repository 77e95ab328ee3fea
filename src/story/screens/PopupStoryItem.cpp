#include "story/screens/PopupStoryItem.h"

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/Purse.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"

REGISTER_CLASS(PopupStoryItem)

using enum PopupStoryItemType;

void PopupStoryItem::Awake() {
    popupStoryItemButton->OnClick += {this, [this] { OnPressed(); }};
    popupStoryItemBuyAdsButton->OnClick += {this, &PopupStoryItem::BuyWithAd};
    // A second tap would ask a second time.
    popupStoryItemBuyVivuzivButton->AddListener(
        {this, &PopupStoryItem::OnClickPopupStoryItemBuyVivuzivButton}, 1_s);
}

static ActiveItem* FirstTravel() {
    std::vector<ActiveItem*> items = G::ActiveItem().TimeTravel.Items();
    return items.empty() ? nullptr : items.front();
}

int PopupStoryItem::Amount() const {
    if (type == KEY) return int(G::Player().Key());
    if (type == PLATINUM_KEY) return int(G::Player().PlatinumKey());
    const ActiveItem* travel = FirstTravel();
    return travel ? travel->NumOfItem() : 0;
}

void PopupStoryItem::UpdateUI() {
    ShowAmount();
    Price price = PriceOfOne();
    popupStoryItemVivuzivPriceText->SetText(FormatNumber(price.Value, "n0"));
    priceIcon->sprite = G::UI()->GetSpriteCurrency(price.CurrencyType);
}

void PopupStoryItem::ShowAmount() {
    int amount = Amount();
    popupStoryItemAmountText->SetText(ToText(amount - IsSelected()));
    popupStoryItemButton->interactable = type == KEY || amount > 0;
    popupStoryItemBuyPanelGO->SetActive(amount < 1);
}

void PopupStoryItem::Select(bool select) {
    popupStoryItemSelectedGO->SetActive(select);
    ShowAmount();
}

// ---- Getting more

void PopupStoryItem::BuyWithAd() {
    if (!G::UI()->IsBlocked()) G::ThirdParty()->Ads.ShowAdmobRewardedAd({this, &PopupStoryItem::OnAdEnded});
}

void PopupStoryItem::OnAdEnded(AdsStatus status) {
    CDebug::LogNotice("[PopupStoryItem].Ads Shown : ", status);
    if (!G::Popup()->ExplainAdsStatus(status)) return;
    G::Player().AddCurrencyValue(CurrencyType::Advertisement, -1);
    AddStoryItem();
}

static CurrencyType CurrencyOf(PopupStoryItemType type) {
    if (type == TIME_TRAVEL) return CurrencyType::None;
    return type == KEY ? CurrencyType::Key : CurrencyType::PlatinumKey;
}

// As much as in the shops; 1 Vivuziv for what none of them sells.
Price PopupStoryItem::PriceOfOne() const {
    const ActiveItem* travel = type == TIME_TRAVEL ? FirstTravel() : nullptr;
    if (travel && travel->Price() > 0) return {travel->CurrencyType(), travel->Price()};
    return {CurrencyType::Vivuziv, G::GameItem().PriceOfOne(CurrencyOf(type)).value_or(1)};
}

std::string PopupStoryItem::Name() const {
    if (type == KEY) return "Gold Key";
    if (type == PLATINUM_KEY) return "Platinum Key";
    const ActiveItem* travel = FirstTravel();
    return travel ? travel->Name() : "";
}

void PopupStoryItem::OnClickPopupStoryItemBuyVivuzivButton() {
    if (G::UI()->IsBlocked()) return;
    Price price = PriceOfOne();
    if (!CanPay(price.CurrencyType, price.Value)) return;
    G::Popup()->ShowConfirmationBuyItem(Name(), price.Value, price.CurrencyType,
                                        {this, [this, price] { Buy(price); }});
}

// The question may have waited while the money went elsewhere.
void PopupStoryItem::Buy(Price price) {
    if (!CanPay(price.CurrencyType, price.Value)) return;
    AddStoryItem();
    price.ProceedPurchasing();
}

void PopupStoryItem::AddStoryItem() {
    PlayerSave& player = G::Player().Save();
    if (type == KEY) ++player.Key;
    if (type == PLATINUM_KEY) ++player.PlatinumKey;
    if (ActiveItem* travel = type == TIME_TRAVEL ? FirstTravel() : nullptr) ++travel->Save().NumOfItem;
    G::UI()->UpdatePanelStatusPlayer();
    OnAdded();
}
