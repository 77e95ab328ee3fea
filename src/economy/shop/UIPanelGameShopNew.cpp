/*
 * Sells items for real money from one row of pooled cards, and moves its window to another parent
 * while it is open. The ways to show it go through Open, which moves the object, changes the look
 * of the status bar and runs Init if that is still to be done; InitPackage then adds the cards
 * group by group. A purchase reported by the store sets off particles that fly to the status bar.
 * Closing has two steps: Hide starts it, and HideFinish puts the object back and runs the
 * callback.
 */
#include "economy/shop/UIPanelGameShopNew.h"

#include <algorithm>
#include <utility>

#include "accounts/ThirdPartyManager.h"
#include "economy/shop/GameItemManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(UIPanelGameShopNew)

static UIPanelFloatingMainMenu* FloatingMenu() {
    UIPopupManager* popups = G::Popup();
    return popups ? popups->floatingMainMenu.Get() : nullptr;
}

// ---- It opens

void UIPanelGameShopNew::Show() {
    if (Open()) InitNonPackage();
}

void UIPanelGameShopNew::Show(CurrencyType type) {
    if (Open()) InitPackage(type);
}

void UIPanelGameShopNew::ShowNonStandard() {
    if (!Open()) return;
    InitPackage(CurrencyType::OneTimeOffer);
    InitPackage(CurrencyType::SpecialOffer);
}

// Returns false for a shop that is already open, and the callers then add no cards. If
// InitHierarchy was called beforehand, homeParent is set and the parent chosen there is kept;
// otherwise the shop goes to the canvas of the popups.
bool UIPanelGameShopNew::Open() {
    if (object->IsActiveSelf()) return false;
    // Over whatever is open, also when that is just closing.
    if (UIPopupManager* popups = G::Popup())
        InitHierarchy(homeParent ? object->Parent() : popups->canvasUI()->object);
    statusBarLook.Use();
    Super::Show();
    // Init adds the click handlers, so a second run would make one click count twice.
    if (!_isInitialized) Init();
    return true;
}

void UIPanelGameShopNew::Init() {
    Super::Init();
    closeButton->OnClick += {this, &UIPanelGameShopNew::OnClickClose};
    moreOffersButton->OnClick += {this, &UIPanelGameShopNew::OnClickMoreOffers};
    cards.Init("GameShopItem", itemTemplate, container, 3);
}

void UIPanelGameShopNew::InitHierarchy(SceneObject* tempParent) {
    if (!tempParent) return;
    // Only the first move notes the old place. A second one, made while the shop lies elsewhere,
    // would take the temporary parent for its home.
    if (!homeParent) {
        homeParent = object->Parent();
        homeIndex = object->SiblingIndex();
    }
    object->SetParent(tempParent, Placement::KeepLocal);  // as the last one

    // Between the popups it would hide the amounts, which the player wants to see rise.
    UIPanelFloatingMainMenu* menu = FloatingMenu();
    if (menu && menu->object->Parent() == tempParent && !menu->HasOpenPanel())
        menu->ShowToTop(menu->currentOpenPanel);
}

void UIPanelGameShopNew::ReturnHome() {
    if (!homeParent) return;
    // The parent comes first, as the index counts among its children. Clearing homeParent
    // afterwards lets the next InitHierarchy note the place anew.
    object->SetParent(homeParent, Placement::KeepLocal);
    object->SetSiblingIndex(homeIndex);
    homeParent = {};
}

// ---- The cards

void UIPanelGameShopNew::InitNonPackage() {
    InitPackage(CurrencyType::RealCash);
    // Must follow InitPackage, which hides this button.
    moreOffersButton->object->SetActive(true);
}

void UIPanelGameShopNew::OnClickMoreOffers() {
    InitPackage(CurrencyType::StandardOffer);
}

// Adds to the cards that are there and removes none. An item that already has a card gets the same
// one initialised again, so asking for a group twice makes no duplicates.
void UIPanelGameShopNew::InitPackage(CurrencyType type) {
    for (GameItem* item : G::GameItem().GetGameItemByCurrencyType(type)) {
        if (!item->IsEnabled()) continue;
        GameShopItem* card = FindCard(*item);
        if (!card) card = cards.GetNewObject();
        card->object->SetActive(true);
        // The store may have learnt its prices only since the last time.
        card->Init(item, G::ThirdParty()->IAP.GetProductByName(item->ProductID()), {});
    }
    moreOffersButton->object->SetActive(false);
    CheckScrolling();
    if (scrollView->horizontal) scrollView->SetHorizontalPosition(0);
}

GameShopItem* UIPanelGameShopNew::FindCard(const GameItem& item) const {
    for (const Ref<GameShopItem>& card : cards.GetList())
        if (card && card->Item() && card->Item()->ID() == item.ID()) return card;
    return nullptr;
}

void UIPanelGameShopNew::CheckScrolling() {
    // Each card counts its own width plus 40, and 20 are taken off once. Three cards of 400 make
    // -20 + 3 * 440 = 1300: a view of 1200 scrolls, one of 1300 or more does not.
    float width = -20;
    cards.Iterate([&](GameShopItem& card) { width += card.object->Size().x + 40; }, true);
    scrollView->horizontal = scrollView->object->Size().x < width;
    if (!scrollView->horizontal) container->SetAnchoredPosition({0, container->AnchoredPosition().y});
}

// ---- Something was bought

void UIPanelGameShopNew::OnEnable() {
    // OnDisable removes the same handler, so switching the shop off and on does not make one
    // purchase count twice.
    if (auto thirdParty = G::ThirdParty())
        thirdParty->IAP.OnPurchaseSuccess += {this, &UIPanelGameShopNew::OnPurchaseSuccess};
}

void UIPanelGameShopNew::OnDisable() {
    if (auto thirdParty = G::ThirdParty())
        thirdParty->IAP.OnPurchaseSuccess -= {this, &UIPanelGameShopNew::OnPurchaseSuccess};
}

void UIPanelGameShopNew::OnPurchaseSuccess(GameItem* item) {
    if (!item) return;
    GameShopItem* card = FindCard(*item);
    // The place is read before CheckAvailable, which may take the card away. An item without a
    // card bursts from the position of the shop itself.
    Burst(card ? card->picture->object->Position() : object->Position(), *item);
    if (card) card->CheckAvailable();
    CheckScrolling();
    if (UIStatus* status = G::StatusBar()) status->PlayVivuzivEffect();
}

// Above the cards, as the one that was bought may disappear.
void UIPanelGameShopNew::Burst(Vector3 place, const GameItem& item) {
    if (burst) burst->object->Destroy();
    burst = Instantiate(vivuzivParticle, object);
    burst->object->SetPosition(place);
    // One particle for every 50 of value, from 1 to 50: 1000 gives 20 and 10000 gives 50. The
    // limit applies before the cut to int, so 30 / 50 = 0.6 gives 1, not 0.
    burst->EmitParticles(int(std::clamp(item.Value() / 50, 1.0, 50.0)));
    UIStatus* status = G::StatusBar();
    if (!status) return;
    burst->target = status->vivuzivButton->object;
    burst->StartRoutine(burst->FlyToTarget());
}

// ---- It closes

void UIPanelGameShopNew::OnClickClose() {
    if (!AcceptsInput()) return;  // it would stay, below what comes to the top now
    Hide();
    UIPanelFloatingMainMenu* menu = FloatingMenu();
    if (!menu || !menu->currentOpenPanel || !menu->currentOpenPanel->IsActive()) return;
    G::UI()->RearrangeChildToTop(menu->currentOpenPanel);
    menu->ShowToTop(menu->currentOpenPanel);  // the bar stays above it
}

void UIPanelGameShopNew::Hide() {
    if (HideStart()) statusBarLook.Restore();
}

void UIPanelGameShopNew::Hide(Action callback) {
    // Replaces a callback that is still waiting. It runs in HideFinish, not here.
    onHidden = std::move(callback);
    scrollView->SetHorizontalPosition(0);
    Hide();
}

void UIPanelGameShopNew::HideFinish() {
    ReturnHome();
    // The field is emptied before the call, so a callback that stores a new one does not lose it.
    // The object is already back home by then.
    std::exchange(onHidden, {})();
    Super::HideFinish();
}

void UIPanelGameShopNew::Reset() {
    statusBarLook.Restore();  // also when it was closed without Hide
    // Dropped without being run.
    onHidden = {};
    cards.KillAll();
    if (burst) burst->object->Destroy();
    Super::Reset();
}
