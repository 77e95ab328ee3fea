/*
 * Switches between the five panels of the inventory and keeps the money shown up to date. A press
 * on the menu arrives in OnClickPanel, which opens the panel and then the tabs that belong to it,
 * while the tab groups open their own pages. The open panel and tab are remembered in the
 * InventoryTabs themselves, so Show finds them as they were left. Balances and the badge follow
 * events while the panel is enabled.
 */
#include "characters/inventory/UIPanelInventoryNew.h"

#include "characters/TrophyManager.h"
#include "characters/inventory/profile/PanelInventoryProfile.h"
#include "characters/inventory/trophies/PanelInventoryAchievementsNew.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/CurrencyEngine.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "story/screens/UITimeTravel.h"

REGISTER_CLASS(UIPanelInventoryNew)

void UIPanelInventoryNew::Awake() {
    Super::Awake();
    for (Button* button : exitButtons) button->OnClick += {this, &UIPanelInventoryNew::OnClickClose};
    buyVivuzivButton->OnClick += {this, &UIPanelInventoryNew::OnClickBuyVivuziv};
    menu->OnPressed += {this, &UIPanelInventoryNew::OnClickPanel};
    // Tabs need nothing but their own Open, whereas the menu goes through OnClickPanel, which has
    // more to set up.
    for (InventoryTabs* tabs : {inventoryTabs.Get(), conversionTabs.Get(), collectionTabs.Get()})
        tabs->OnPressed += {tabs, &InventoryTabs::Open};
}

void UIPanelInventoryNew::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &UIPanelInventoryNew::UpdateMoney};
    G::Trophy().OnTrophyUnlocked += {panelInventoryAchievementsNew.Get(), &TrophyPage::refreshNotifBadge};
    // Trophies unlocked while the panel was disabled sent no event here, so the badge catches up.
    panelInventoryAchievementsNew->refreshNotifBadge();
}

void UIPanelInventoryNew::OnDisable() {
    // Has to name the same pairs as OnEnable, or handlers would pile up each time the panel is
    // enabled.
    G::Currency().OnCurrencyChanged -= {this, &UIPanelInventoryNew::UpdateMoney};
    G::Trophy().OnTrophyUnlocked -= {panelInventoryAchievementsNew.Get(), &TrophyPage::refreshNotifBadge};
}

void UIPanelInventoryNew::Show() {
    Super::Show();
    UpdateMoney();
    // The first time, the profile is opened. If it is open already, OnClickPanel merely updates
    // the commanders. Other panels stay as they were.
    if (CurrentPanel() == EMPTY || CurrentPanel() == PROFILE) OnClickPanel(PROFILE);
}

void UIPanelInventoryNew::UpdateMoney() {
    ShowBalances(cashAmountText, vivuzivAmountText);
}

// ---- Panels and their tabs

void UIPanelInventoryNew::OnClickPanel(int panel) {
    if (panel == CurrentPanel()) {
        if (panel == PROFILE) panelInventoryProfile->UpdateCommanders();
        return;
    }
    menu->Open(panel);
    if (panel == PROFILE) panelInventoryProfile->Show();

    // Indexed by inventoryPanel, so CONVERSION, which is 2, gives conversionTabs. The profile and
    // the achievements have no tabs. EMPTY is no valid index and must not get this far.
    InventoryTabs* const tabsOf[] = {nullptr, inventoryTabs, conversionTabs, collectionTabs, nullptr};
    InventoryTabs* tabs = tabsOf[panel];
    withTabPanelGO->SetActive(tabs);
    // The first tab opens on the first visit; after that current is 0 or more and the player's tab
    // stays.
    if (tabs && tabs->current < 0) tabs->Open(0);
}

// ---- Ways out

void UIPanelInventoryNew::OnClickBuyVivuziv() {
    if (UIStatus* status = G::StatusBar()) status->ShowVivuzivShop(object->Parent());
}

void UIPanelInventoryNew::OnClickBuyTime() {
    UIPanelFloatingMainMenu* floating = G::Popup()->floatingMainMenu;
    if (AcceptsInput() && floating) floating->timeTravel->ShowPopup();
}

void UIPanelInventoryNew::OnClickBuyHints() {
    if (AcceptsInput()) G::Popup()->ShowVivuzivShopPopup();
}

void UIPanelInventoryNew::OnClickClose() {
    // The back key comes through here too and obeys the same check.
    if (!AcceptsInput()) return;
    if (UIMenu* menuScene = G::UI()->menu) menuScene->RefreshActivePanel();
    Hide();
}
