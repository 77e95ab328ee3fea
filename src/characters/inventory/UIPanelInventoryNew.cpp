#include "characters/inventory/UIPanelInventoryNew.h"

#include "characters/TrophyManager.h"
#include "characters/inventory/belongings/PanelInventoryItem.h"
#include "characters/inventory/profile/PanelInventoryProfile.h"
#include "characters/inventory/trophies/PanelInventoryAchievementsNew.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/Purse.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIMenu.h"
#include "ui/menus/status/UIStatus.h"

REGISTER_CLASS(UIPanelInventoryNew)

void UIPanelInventoryNew::Awake() {
    Super::Awake();
    for (Button* button : exitButtons) button->OnClick += {this, &UIPanelInventoryNew::OnClickClose};
    buyVivuzivButton->OnClick += {this, &UIPanelInventoryNew::OnClickBuyVivuziv};
    menu->OnPressed += {this, &UIPanelInventoryNew::OnClickPanel};
    inventoryTabs->OnPressed += {this, &UIPanelInventoryNew::OnClickInventoryTab};
    for (InventoryTabs* tabs : {conversionTabs.Get(), collectionTabs.Get()})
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
    if (CurrentPanel() == EMPTY || CurrentPanel() == PROFILE) OnClickPanel(PROFILE);
}

void UIPanelInventoryNew::UpdateMoney() {
    ShowPurse(cashAmountText, vivuzivAmountText);
}

// ---- Panels and their tabs

void UIPanelInventoryNew::OnClickPanel(int panel) {
    if (panel != CurrentPanel()) return OpenPanel(panel);
    if (panel == PROFILE) panelInventoryProfile->UpdateCommanders();
}

void UIPanelInventoryNew::OpenPanel(int panel) {
    menu->Open(panel);
    withTabPanelGO->SetActive(panel != PROFILE && panel != ACHIEVEMENTS);
    if (panel == PROFILE) panelInventoryProfile->Show();
    if (panel == INVENTORY && inventoryTabs->current < 0) OnClickInventoryTab(INV_ITEMS);
    if (panel == CONVERSION && conversionTabs->current < 0) conversionTabs->Open(CONV_TIME_TRAVEL);
    if (panel == COLLECTION && collectionTabs->current < 0) collectionTabs->Open(COLL_COMMANDERS);
}

void UIPanelInventoryNew::OnClickInventoryTab(int tab) {
    if (tab == inventoryTabs->current) return;
    inventoryTabs->Open(tab);
    if (tab == INV_ITEMS) panelInventoryItem->Show();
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
