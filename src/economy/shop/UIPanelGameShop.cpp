#include "economy/shop/UIPanelGameShop.h"

#include <algorithm>

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "economy/shop/UIPopupConfirmationBuyItem.h"
#include "platform/base/Time.h"
#include "platform/services/Services.h"
#include "platform/ui/Layout.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/UIManager.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/menus/UIPanelFloatingMainMenu.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(UIPanelGameShop)

static constexpr Seconds ChangeTime = 0.5_s;
static constexpr double DoubleTap = 0.4;  // seconds

void UIPanelGameShop::DescribeMethods(MethodList& list) {
    list.Add("Show", With<RewardType>(&UIPanelGameShop::Show));
}

void UIPanelGameShop::Awake() {
    Super::Awake();
    poolGameShopItem.Init("GameShopItem", prefabGameShopItem, containerGameItem->content);
    loadingOverlay->Hide();
    timerKeyGO->SetActive(false);
}

void UIPanelGameShop::Start() {
    FadeTo(imageKeyGlow, 0, 2_s).SetLoops(Endless, LoopType::BackAndForth);
    textTimerDesc->SetText(G::Localization().GetValue("PanelGameShop_TimerDesc"));
}

// ---- Opening, and changing the list

void UIPanelGameShop::Show(RewardType shopType) {
    CDebug::Log("show game shop ", shopType, " current type ", currentShopType, " isAnimating ", isAnimating,
                " isActive ", isActive);
    if (isAnimating || shopType == currentShopType) return;

    currentShopType = shopType;
    if (isActive) {
        isAnimating = true;
        changing = FadeTo(container, 0, ChangeTime);
        changing.SetRealTime().OnComplete({this, &UIPanelGameShop::ChangeList});
        return;
    }
    UIPopup::Show();
    G::UI()->RearrangeChildToTop(object);
    if (UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu) menu->ShowToTop(object);
    FitScreen();
    Initialize();
}

void UIPanelGameShop::ChangeList() {
    Initialize();
    changing = FadeTo(container, 1, ChangeTime);
    changing.SetRealTime().OnComplete({this, [this] { isAnimating = false; }});
}

void UIPanelGameShop::Reset() {
    changing.Kill();
    container->alpha = 1;
    currentShopType = RewardType::None;
    UIPopup::Reset();
}

void UIPanelGameShop::UpdateUI() {
    switch (currentShopType) {
        case RewardType::VivUziv:
        case RewardType::Key:
        case RewardType::Exp:
        case RewardType::Money:
            return textTitle->SetText(
                G::Localization().GetValue("PanelGameShop_" + EnumName(currentShopType)));
        default: return;
    }
}

// ---- The cards

void UIPanelGameShop::Initialize() {
    UpdateUI();
    for (const Ref<UIGameShopItem>& card : poolGameShopItem.GetList()) {
        card->eventOnGameItemPressed -= {this, &UIPanelGameShop::OnGameItemPressed};
        card->object->SetActive(false);
    }
    bool isKey = currentShopType == RewardType::Key;  // the time until the next free one stands beside them
    containerGameItem->object->SetAnchoredPosition({isKey ? 180.0f : 0, -116});
    containerGameItem->object->SetSize({isKey ? 1425.0f : 1800, 777});
    imageKeyGlow->object->SetActive(isKey);
    UpdateKeyTimer();

    loadingOverlay->Hide();
    isWaitingForStore = currentShopType == RewardType::VivUziv;
    if (isWaitingForStore) {
        for (GameItem* item : G::GameItem().GetGameItemByRewardType(RewardType::FreeVivUziv))
            AddCard().Init(item);
        loadingOverlay->Show();
        G::ThirdParty()->IAP.WhenReady({this, &UIPanelGameShop::InitializeIAP});
    } else {
        // What costs real money is sold elsewhere.
        for (GameItem* item : G::GameItem().GetGameItemByRewardType(currentShopType))
            if (item->ProductID().empty()) AddCard().Init(item);
    }
    ArrangeCards();
}

// The answer may come when the player looks at another list, or once for each time they have looked.
void UIPanelGameShop::InitializeIAP(bool isReady) {
    if (!isReady) CDebug::Log("[UIPanelGameShop].The store does not open");
    if (!std::exchange(isWaitingForStore, false)) return;
    loadingOverlay->Hide();
    if (!isReady) return;

    for (GameItem* item : G::GameItem().GetGameItemByRewardType(currentShopType)) {
        if (const StoreProduct* product = G::ThirdParty()->IAP.GetProductByName(item->ProductID()))
            AddCard().InitIAP(*product, item);
        else
            CDebug::LogError("unable to init iap id: ", item->ProductID());
    }
    ArrangeCards();
}

UIGameShopItem& UIPanelGameShop::AddCard() {
    UIGameShopItem& card = *poolGameShopItem.GetNewObject();
    card.object->SetActive(true);
    card.eventOnGameItemPressed += {this, &UIPanelGameShop::OnGameItemPressed};
    return card;
}

// A few stand in the middle, many begin at the left.
void UIPanelGameShop::ArrangeCards() {
    SceneObject* content = containerGameItem->content;
    Layout::Rebuild(content);
    containerGameItem->horizontal = content->Size().x > containerGameItem->object->Size().x;
    if (containerGameItem->horizontal)
        containerGameItem->SetHorizontalPosition(0);
    else
        content->SetAnchoredPosition({});
}

// All of it below the status bar, on screens of any shape.
void UIPanelGameShop::FitScreen() {
    constexpr float bar = 130, edge = 20;
    constexpr Vector2 size{1900, 930};  // of what is drawn
    constexpr float middle = -55;
    Vector2 screen = object->Size();
    float scale = std::min({1.0f, screen.x / size.x, (screen.y - bar - edge) / size.y});
    canvasPopup->object->SetLocalScale({scale, scale, 1});
    canvasPopup->object->SetAnchoredPosition({0, (edge - bar) / 2 - middle * scale});
}

// ---- The next free key

void UIPanelGameShop::Update() {
    FitScreen();
    if ((_timeUpdate += Time::Delta()) >= 1) UpdateKeyTimer();
}

void UIPanelGameShop::UpdateKeyTimer() {
    _timeUpdate = 0;
    const Timer& timer = G::Player().KeyGeneratorTimer;
    bool isRunning = timer.State() == TimerState::Started;
    timerKeyGO->SetActive(currentShopType == RewardType::Key && isRunning);
    TimeSpan left = timer.TimeRemaining();
    textTimerKey->SetText(Format("{0:00}:{1:00}:{2:00}", left.Hours(), left.Minutes(), left.Seconds()));
}

// ---- Buying

void UIPanelGameShop::OnGameItemPressed(UIGameShopItem& card) {
    // Who taps twice wants one.
    bool isDoubleTap = pressedAt >= 0 && Time::RealNow() - pressedAt < DoubleTap;
    if (isAnimating || isDoubleTap) return;
    pressedAt = Time::RealNow();

    gameItemToBuy = card.gameItem;
    RewardType type = gameItemToBuy->RewardType();
    if (gameItemToBuy->Name() == "watch_ads")
        WatchAd();
    else if (card.product)
        G::ThirdParty()->IAP.Buy(card.product->id);
    else if (type == RewardType::FreeVivUziv)
        CDebug::LogError("[UIPanelGameShop].Nobody knows how to pay for ", gameItemToBuy->Name());
    else if (UIPopupConfirmationBuyItem::IsWantedFor(type))
        G::Popup()->ShowConfirmationBuyItem(gameItemToBuy, {this, &UIPanelGameShop::UI_ConfirmBuy});
    else
        UI_ConfirmBuy();
}

// It pays also when the shop has closed meanwhile.
void UIPanelGameShop::WatchAd() {
    G::ThirdParty()->Ads.ShowAdmobRewardedAd([id = gameItemToBuy->ID()](AdsStatus status) {
        if (status == AdsStatus::unavailable) G::Popup()->ShowAdsUnavailable();
        if (status == AdsStatus::failed) G::Popup()->ShowAdsFailed();
        GameItem* item = G::GameItem().GetGameItem(id);
        if (status == AdsStatus::success && item) item->FetchReward();
        if (UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu) menu->panelStatus->UpdateUI();
    });
}

void UIPanelGameShop::UI_ConfirmBuy() {
    if (gameItemToBuy) G::GameItem().BuyGameItem(gameItemToBuy->ID());
}
