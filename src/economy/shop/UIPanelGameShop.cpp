/*
 * Fills a popup with the cards of one reward type at a time and starts the purchase when a card is
 * pressed. Show opens the list or, if another one is open, fades it out, refills it through
 * ChangeList and fades it in, while isAnimating holds off presses and further changes.
 * currentShopType decides the title, the layout, the key timer and the source of the cards. For
 * VivUziv the products come in a second step, when the store answers InitializeIAP. A press leads
 * to an ad, a store purchase, a question or a direct purchase.
 */
#include "economy/shop/UIPanelGameShop.h"

#include "accounts/ThirdPartyManager.h"
#include "audio/SoundManager.h"
#include "core/util/Extensions.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "economy/shop/UIPopupConfirmationBuyItem.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "platform/services/Services.h"
#include "platform/ui/Layout.h"
#include "platform/ui/UiTween.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UIPanelGameShop)

static constexpr Seconds ChangeTime = 0.5_s;

void UIPanelGameShop::DescribeMethods(MethodList& list) {
    // Show is overloaded, so With names the parameter type to pick one; the bare name would be
    // ambiguous.
    list.Add("Show", With<RewardType>(&UIPanelGameShop::Show));
}

void UIPanelGameShop::Awake() {
    Super::Awake();
    poolGameShopItem.Init("GameShopItem", prefabGameShopItem, containerGameItem->content);
    loadingOverlay->Hide();
    timerKeyGO->SetActive(false);
}

void UIPanelGameShop::Start() {
    FadeTo(imageKeyGlow, 0, 2_s).SetLoops(Endless, LoopType::PingPong);
    textTimerDesc->SetText(G::Localization().GetValue("PanelGameShop_TimerDesc"));
}

// ---- Opening, and changing the list

void UIPanelGameShop::Show(RewardType shopType) {
    CDebug::Log("show game shop ", shopType, " current type ", currentShopType, " isAnimating ", isAnimating,
                " isActive ", isActive);
    // Also for a list that opens or is open: the queue has just raised the shop above the bar.
    G::UI()->RearrangeChildToTop(object);
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (menu && !menu->HasOpenPanel()) menu->ShowToTop(object);
    // A type asked for during a change is dropped, not queued. The type that is already shown
    // needs no refill.
    if (isAnimating || shopType == currentShopType) return;

    currentShopType = shopType;
    // An open shop keeps its window, and only container fades: 0.5 s out, then ChangeList, then
    // 0.5 s in. During the way out currentShopType already names the new list, although the old
    // cards are still to be seen.
    if (isActive) {
        isAnimating = true;
        changing = FadeTo(container, 0, ChangeTime);
        changing.SetRealTime().OnComplete({this, &UIPanelGameShop::ChangeList});
        return;
    }
    UIPopup::Show();
    Initialize();
    // A story hides the amounts.
    const UIStatus* bar = G::StatusBar();
    if (bar && !bar->currencyContainerGO->IsActiveSelf()) statusBarLook.Use();
}

// Runs when container is fully transparent, so nobody sees the cards being swapped. isAnimating
// falls only once the new list is wholly visible.
void UIPanelGameShop::ChangeList() {
    Initialize();
    changing = FadeTo(container, 1, ChangeTime);
    changing.SetRealTime().OnComplete({this, [this] { isAnimating = false; }});
}

void UIPanelGameShop::Hide() {
    if (HideStart()) statusBarLook.Restore();
}

void UIPanelGameShop::Reset() {
    statusBarLook.Restore();  // also when it was closed without Hide
    // The fade has to end before alpha is set, as it would go on writing alpha and could still
    // call ChangeList on a closed shop.
    changing.Kill();
    container->alpha = 1;
    currentShopType = RewardType::None;
    UIPopup::Reset();
}

void UIPanelGameShop::UpdateUI() {
    auto show = [this](const char* title) { textTitle->SetText(G::Localization().GetValue(title)); };
    switch (currentShopType) {
        case RewardType::VivUziv: return show("PanelGameShop_VivUziv");
        case RewardType::Key: return show("PanelGameShop_Key");
        case RewardType::Exp: return show("PanelGameShop_Exp");
        case RewardType::Money: return show("PanelGameShop_Money");
        case RewardType::PlatinumKey: return show("PanelGameShop_PlatinumKey");
        default: return;
    }
}

// ---- The cards

void UIPanelGameShop::Initialize() {
    UpdateUI();
    // Old cards are unhooked as well as hidden, because AddCard hooks up each card it gets. A card
    // that the pool hands out again would otherwise report one press twice.
    for (const Ref<UIGameShopItem>& card : poolGameShopItem.GetList()) {
        card->eventOnGameItemPressed -= {this, &UIPanelGameShop::OnGameItemPressed};
        card->object->SetActive(false);
    }
    bool isKey = currentShopType == RewardType::Key;  // the time until the next free one stands beside them
    containerGameItem->object->SetAnchoredPosition({isKey ? 180.0f : 0, -116});
    containerGameItem->object->SetSize({isKey ? 1425.0f : 1800, 777});
    panelKey->SetActive(isKey);
    UpdateKeyTimer();

    loadingOverlay->Hide();
    // Filling another list clears the flag, so a store answer that arrives after that adds nothing
    // to it.
    isWaitingForStore = currentShopType == RewardType::VivUziv;
    if (isWaitingForStore) {
        for (GameItem* item : G::GameItem().GetGameItemByRewardType(RewardType::FreeVivUziv))
            AddCard().Init(item);
        // Shown before WhenReady is called: if the answer came within that call, InitializeIAP
        // would hide the overlay first and it would then stay up.
        loadingOverlay->Show();
        G::ThirdParty()->IAP.WhenReady({this, &UIPanelGameShop::InitializeIAP});
    } else {
        // What costs real money is sold elsewhere.
        for (GameItem* item : G::GameItem().GetGameItemByRewardType(currentShopType))
            if (item->ProductID().empty()) AddCard().Init(item);
    }
    ArrangeCards();
}

// A stale response: it may come when the player looks at another list, or once for each time they have
// looked.
void UIPanelGameShop::InitializeIAP(bool isReady) {
    CDebug::Log("InitializeIAP total product ", Services::Store().Products().size(), " currentShopType ",
                currentShopType);
    if (!isReady) CDebug::Log("[UIPanelGameShop].The store does not open");
    // Reads and clears the flag in one step, so only the first answer adds cards. Going from
    // VivUziv to Key and back can leave two requests waiting: the first answer fills the list, the
    // second finds false and returns.
    if (!std::exchange(isWaitingForStore, false)) return;
    loadingOverlay->Hide();
    // Without the store the free cards from Initialize stay, and only the overlay goes.
    if (!isReady) return;

    for (GameItem* item : G::GameItem().GetGameItemByRewardType(currentShopType)) {
        // An item that the store does not know gets no card, as there would be no product to buy.
        if (const StoreProduct* product = G::ThirdParty()->IAP.GetProductByName(item->ProductID()))
            AddCard().InitIAP(*product, item);
        else
            CDebug::LogError("unable to init iap id: ", item->ProductID());
    }
    ArrangeCards();
}

// The card comes back active and hooked up but without its new item; the caller must give it one
// with Init or InitIAP.
UIGameShopItem& UIPanelGameShop::AddCard() {
    UIGameShopItem& card = *poolGameShopItem.GetNewObject();
    card.object->SetActive(true);
    card.eventOnGameItemPressed += {this, &UIPanelGameShop::OnGameItemPressed};
    return card;
}

// A few stand in the middle, many begin at the left.
void UIPanelGameShop::ArrangeCards() {
    SceneObject* content = containerGameItem->content;
    // The size is read right below, so the layout must be brought up to date first. In a list 1800
    // wide, content of 2000 scrolls and starts at its left end, while content of 1500 is fixed at
    // position zero.
    Layout::Rebuild(content);
    containerGameItem->horizontal = content->Size().x > containerGameItem->object->Size().x;
    if (containerGameItem->horizontal)
        containerGameItem->SetHorizontalPosition(0);
    else
        content->SetAnchoredPosition({});
}

// ---- The next free key

void UIPanelGameShop::Update() {
    // Adds up frame times and rewrites the clock about once a second. UpdateKeyTimer clears the
    // sum itself, so a call from Initialize also starts a new second.
    if ((_timeUpdate += Time::Delta()) >= 1) UpdateKeyTimer();
}

void UIPanelGameShop::UpdateKeyTimer() {
    _timeUpdate = 0;
    const Timer& timer = G::Player().KeyGeneratorTimer;
    bool isRunning = timer.State() == TimerState::Started;
    timerKeyGO->SetActive(currentShopType == RewardType::Key && isRunning);
    textTimerKey->SetText(TimeSpanExtensions::ToClockFormat(timer.TimeRemaining()));
}

// ---- Buying

void UIPanelGameShop::OnGameItemPressed(UIGameShopItem& card) {
    // A press at 10.0 s blocks others until 10.4 s. One at 10.3 s returns here and does not
    // lengthen the wait.
    if (isAnimating || Time::RealNow() < debounceUntil) return;
    debounceUntil = Time::RealNow() + 0.4;  // who taps twice wants one

    gameItemToBuy = card.gameItem;
    RewardType type = gameItemToBuy->RewardType();
    // The ad item is told by its name before its type is looked at; further down, an item of type
    // FreeVivUziv without a product ends in the error.
    if (gameItemToBuy->Name() == "watch_ads")
        WatchAd();
    else if (card.product)
        G::ThirdParty()->IAP.Buy(card.product->id);
    else if (type == RewardType::FreeVivUziv)
        CDebug::LogError("[UIPanelGameShop].Nobody knows how to pay for ", gameItemToBuy->Name());
    else if (UIPopupConfirmationBuyItem::IsWantedFor(type))
        AskAbout(gameItemToBuy);
    else
        UI_ConfirmBuy();
}

// It gives the reward also when the shop has closed meanwhile.
void UIPanelGameShop::WatchAd() {
    // The callback keeps only the ID, not this or the item, and looks the item up again when the
    // ad has ended. ExplainAdsStatus stands first in the condition, so it runs even if the item is
    // no longer found.
    G::ThirdParty()->Ads.ShowAdmobRewardedAd([id = gameItemToBuy->ID()](AdsStatus result) {
        GameItem* item = G::GameItem().GetGameItem(id);
        if (G::Popup()->ExplainAdsStatus(result) && item) item->FetchReward();
        if (UIStatus* status = G::StatusBar()) status->UpdateUI();
    });
}

// The question may have to wait for its turn, and the player press another card meanwhile.
void UIPanelGameShop::AskAbout(Ref<GameItem> item) {
    // UI_ConfirmBuy takes its item from gameItemToBuy, so the answer first writes its own copy
    // back there.
    Action buy(this, [this, item] {
        gameItemToBuy = item;
        debounceUntil = Time::RealNow() + 1;  // taps that follow would fall through the fading question
        UI_ConfirmBuy();
    });
    G::Popup()->ShowConfirmationBuyItem(item, Action::Named("buy " + item->Name(), buy));
}

void UIPanelGameShop::UI_ConfirmBuy() {
    // The direct way and the answered question both end here. If BuyGameItem returns false, there
    // is no sound.
    if (!gameItemToBuy || !G::GameItem().BuyGameItem(gameItemToBuy->ID())) return;
    G::Sound()->PlaySFX("SFX/purchase");
}
