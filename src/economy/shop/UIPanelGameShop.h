#pragma once

#include "economy/shop/UIGameShopItem.h"
#include "menus/popups/UIPopup.h"
#include "menus/status/StatusBarLook.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/ScrollView.h"
#include "ui/widgets/BusyIndicator.h"

// The shop for the game's currencies. It sells one kind of thing at a time: keys, experience, money... The
// amounts of the status bar stay above it, and who presses another one sees that list.
class UIPanelGameShop : public UIPopup {
public:
    CLASS(UIPanelGameShop, UIPopup)
    FIELDS(containerGameItem, container, prefabGameShopItem, textTitle, loadingOverlay, panelKey,
           imageKeyGlow, timerKeyGO, textTimerDesc, textTimerKey)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(RewardType shopType);
    void Hide() override;
    void Reset() override;
    void UpdateUI() override;
    // It changes its list under the player's eyes.
    bool IsReadyToShow() const override { return !isAnimating; }

    RewardType currentShopType = RewardType::None;  // while it is closed
    Ref<GameItem> gameItemToBuy;

    Ref<ScrollView> containerGameItem;
    Ref<CanvasGroup> container;  // all that changes with the list
    Ref<UIGameShopItem> prefabGameShopItem;
    Ref<Text> textTitle, textTimerDesc, textTimerKey;
    Ref<BusyIndicator> loadingOverlay;
    Ref<Image> imageKeyGlow;
    Ref<SceneObject> panelKey, timerKeyGO;

protected:
    void Awake() override;
    void Start() override;
    void Update() override;

private:
    void ChangeList();
    void Initialize();
    void InitializeIAP(bool isReady);
    UIGameShopItem& AddCard();
    void ArrangeCards();
    void UpdateKeyTimer();
    void OnGameItemPressed(UIGameShopItem& card);
    void WatchAd();
    void AskAbout(Ref<GameItem> item);
    void UI_ConfirmBuy();

    ObjectPool<UIGameShopItem> poolGameShopItem;
    Tween changing;  // of the list
    StatusBarLook statusBarLook;
    bool isWaitingForStore = false;
    double _timeUpdate = 0;    // since the key timer was written
    double debounceUntil = 0;  // in real time: until then further presses are ignored
};
