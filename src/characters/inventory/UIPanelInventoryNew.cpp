#include "characters/inventory/UIPanelInventoryNew.h"

#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/inventory/profile/PanelInventoryProfile.h"
#include "characters/inventory/trophies/PanelInventoryAchievementsNew.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/Purse.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/status/UIStatus.h"

REGISTER_CLASS(UIPanelInventoryNew)

void UIPanelInventoryNew::Awake() {
    Super::Awake();
    for (Button* button : exitButtons) button->OnClick += {this, &UIPanelInventoryNew::OnClickClose};
    buyVivuzivButton->OnClick += {this, &UIPanelInventoryNew::OnClickBuyVivuziv};
    menu->OnPressed += {this, &UIPanelInventoryNew::OnClickPanel};
    for (InventoryTabs* tabs : {inventoryTabs.Get(), conversionTabs.Get(), collectionTabs.Get()})
        tabs->OnPressed += {tabs, &InventoryTabs::Open};
}

void UIPanelInventoryNew::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &UIPanelInventoryNew::UpdateMoney};
    G::Trophy().OnTrophyUnlocked += {panelInventoryAchievementsNew.Get(), &TrophyPage::refreshNotifBadge};
    panelInventoryAchievementsNew->refreshNotifBadge();
}

void UIPanelInventoryNew::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &UIPanelInventoryNew::UpdateMoney};
    G::Trophy().OnTrophyUnlocked -= {panelInventoryAchievementsNew.Get(), &TrophyPage::refreshNotifBadge};
}

void UIPanelInventoryNew::Show() {
    Super::Show();
    UpdateMoney();
    if (!OpenReward() && (CurrentPanel() == EMPTY || CurrentPanel() == PROFILE)) OnClickPanel(PROFILE);
}

// The portrait says that some wait.
bool UIPanelInventoryNew::OpenReward() {
    std::vector<const Trophy*> trophies = G::Trophy().Claimable();
    if (!trophies.empty()) {
        OpenPanel(ACHIEVEMENTS);
        panelInventoryAchievementsNew->UpdateTrophyItemBasedOnCat(trophies.front()->InventoryID());
        return true;
    }
    if (G::Inventory().KeysInIcons() == 0) return false;
    OpenPanel(CONVERSION);
    conversionTabs->Open(0);
    return true;
}

void UIPanelInventoryNew::UpdateMoney() {
    ShowPurse(cashAmountText, vivuzivAmountText);
    conversionNotif->SetUnread(G::Inventory().KeysInIcons());
}

// ---- Panels and their tabs

void UIPanelInventoryNew::OnClickPanel(int panel) {
    if (panel != CurrentPanel()) return OpenPanel(panel);
    if (panel == PROFILE) panelInventoryProfile->UpdateCommanders();
}

void UIPanelInventoryNew::OpenPanel(int panel) {
    menu->Open(panel);
    if (panel == PROFILE) panelInventoryProfile->Show();

    InventoryTabs* const tabsOf[] = {nullptr, inventoryTabs, conversionTabs, collectionTabs, nullptr};
    InventoryTabs* tabs = tabsOf[panel];
    withTabPanelGO->SetActive(tabs);
    if (tabs && tabs->current < 0) tabs->Open(0);
}

// ---- Ways out

void UIPanelInventoryNew::OnClickBuyVivuziv() {
    if (UIStatus* status = G::StatusBar()) status->ShowVivuzivShop(object->Parent());
}

void UIPanelInventoryNew::OnClickClose() {
    if (!MayAnswer()) return;
    if (UIMenu* menuScene = G::UI()->menu) menuScene->RefreshActivePanel();
    Hide();
}
