/*
 * Shows the current bundle offer as a row of store cards. Every way of opening goes through Show,
 * which reads the bundle from the bundle manager and lets Init fill the texts and cards. If the
 * store has no products yet, the panel opens with its texts alone, and OnStoreReady calls Init
 * again. Pressing a card opens its pack if the current bundle has one for that item.
 */
#include "economy/shop/UIPanelGameItemBundle.h"

#include "accounts/ThirdPartyManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/services/Services.h"
#include "saves/SaveDataManager.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UIPanelGameItemBundle)

static constexpr const char* NeverAgain = "disable_game_item_bundle_panel_";

void UIPanelGameItemBundle::Awake() {
    Super::Awake();
    cards.Init("GameShopItem", prefabGameShopItem, listCards->content);
    G::UI()->OnChangeStateFinished += {this, &UIPanelGameItemBundle::Reset};  // it lies over all scenes
    G::GameItemBundle().eventOnGameItemBundlePackBuySuccess += {this, &UIPanelGameItemBundle::RefreshPrices};
    buttonClose->OnClick += {this, &UIPanelGameItemBundle::Hide};
    textToggle->SetText(G::Localization().GetValue("PanelGameShopConfirmation_ToggleDisablePopup"));
    toggleDisable->OnValueChanged +=
        {this, [](bool isOn) { G::Save().SetInteger(NeverAgain, isOn ? 1 : 0); }};
}

// ---- Opening

void UIPanelGameItemBundle::Show(GameItemBundle* bundle) {
    G::GameItemBundle().currentGameItemBundle = bundle;
    Show();
}

void UIPanelGameItemBundle::ShowAtIndex(int index) {
    const auto& offers = G::GameItemBundle().listGameItemBundle;
    if (index < 0 || index >= int(offers.size())) return;
    // Once filled, Init keeps its cards and texts. Clearing the flag makes it lay them out again
    // for the chosen offer.
    isInit = false;
    Show(offers[size_t(index)].get());
}

void UIPanelGameItemBundle::Show() {
    if (!ShowStart()) return;
    G::UI()->RearrangeChildToTop(object);
    G::UI()->AddAndroidQueue({this, &UIPanelGameItemBundle::Hide});
    if (!Init(G::GameItemBundle().currentGameItemBundle)) {
        // Init has failed, for want of a bundle or of products. The panel is marked as open before
        // WhenReady is called, since OnStoreReady ignores the answer while isActive is false.
        isAnimating = false;
        isActive = true;
        G::ThirdParty()->IAP.WhenReady({this, &UIPanelGameItemBundle::OnStoreReady});
    }
    // Set silently, so that showing the saved choice does not run the handler that saves it.
    toggleDisable->SetOnSilently(G::Save().GetInteger(NeverAgain) == 1);
    isDisplayedOnce = true;
}

bool UIPanelGameItemBundle::ShowFinish() {
    isDisplayedOnce = true;
    return Super::ShowFinish();
}

void UIPanelGameItemBundle::Reset() {
    // Takes back the entry made in Show, so the Android queue does not keep a Hide for a closed
    // panel.
    G::UI()->RemoveAndroidQueue({this, &UIPanelGameItemBundle::Hide});
    Super::Reset();
}

// ---- The cards

bool UIPanelGameItemBundle::Init(GameItemBundle* bundle) {
    if (isInit) return true;
    if (!bundle) return false;
    textHeader->SetText(bundle->name());
    textDescription->SetText(bundle->description());
    // The texts are already set, so they can be read while the store is opening. isInit stays
    // false, which lets a later call fill in the cards.
    if (Services::Store().Products().empty()) return false;

    cards.KillAll();
    // Takes every item that has a product id, not just those of the bundle. One that the store
    // does not know is logged and gets no card.
    for (GameItem* item : G::GameItem().GetGameItemWithProductID()) {
        if (const StoreProduct* product = G::ThirdParty()->IAP.GetProductByName(item->ProductID()))
            AddCard(*product, item);
        else
            CDebug::LogError("unable to init iap id: ", item->ProductID());
    }
    listCards->SetHorizontalPosition(0);
    return isInit = true;
}

// The store opens later than the offer: who looks at it still sees the cards.
void UIPanelGameItemBundle::OnStoreReady(bool hasProducts) {
    if (hasProducts && isActive) Init(G::GameItemBundle().currentGameItemBundle);
}

void UIPanelGameItemBundle::AddCard(const StoreProduct& product, GameItem* item) {
    UIGameShopItem& card = *cards.GetNewObject();
    card.object->SetActive(true);
    card.InitIAP(product, item);
    card.SetAsBundleOffer(true);
    // Cards are reused from the pool and may still carry the handler. Removing it first keeps it
    // single, so one press does not open the pack twice.
    card.eventOnGameItemPressed -= {this, &UIPanelGameItemBundle::OnGameItemPressed};
    card.eventOnGameItemPressed += {this, &UIPanelGameItemBundle::OnGameItemPressed};
}

// Some can be bought only once.
void UIPanelGameItemBundle::RefreshPrices() {
    // Refreshes the cards in place after a pack was bought; those without an item are passed over.
    for (const Ref<UIGameShopItem>& card : cards.GetList())
        if (card->gameItem) card->SetPriceAndQuantity();
}

// Only the packs of the offer can be opened.
void UIPanelGameItemBundle::OnGameItemPressed(UIGameShopItem& card) {
    // Presses during the panel's animation are ignored.
    if (isAnimating || !card.gameItem) return;
    if (GameItemBundlePack* pack = G::GameItemBundle().GetCurrentGameItemBundlePack(card.gameItem->ID()))
        G::Popup()->ShowGameItemBundlePack(pack);
}
