#pragma once

#include "characters/inventory/InventoryTabs.h"
#include "menus/popups/UIPopup.h"

class PanelInventoryAchievementsNew;
class PanelInventoryProfile;

// Who plays, and all that the player owns and has achieved: a menu of five panels, three of which have tabs.
// Pages refresh when they become active. It opens on the panel that was open last, and each of these on its
// tab.
class UIPanelInventoryNew : public UIPopup {
public:
    CLASS(UIPanelInventoryNew, UIPopup)
    FIELDS(menu, inventoryTabs, conversionTabs, collectionTabs, withTabPanelGO, panelInventoryProfile,
           panelInventoryAchievementsNew, exitButtons, buyVivuzivButton, cashAmountText, vivuzivAmountText)
    METHODS(OnClickBuyTime, OnClickBuyHints)

    enum inventoryPanel { EMPTY = -1, PROFILE, INVENTORY, CONVERSION, COLLECTION, ACHIEVEMENTS };

    void Show() override;
    void OnClickPanel(int panel);
    int CurrentPanel() const { return menu->current; }
    void OnClickClose();
    void OnBackKey() override { OnClickClose(); }
    void OnClickBuyVivuziv();
    void OnClickBuyTime();
    void OnClickBuyHints();

    Ref<InventoryTabs> menu, inventoryTabs, conversionTabs, collectionTabs;
    Ref<SceneObject> withTabPanelGO;  // lies behind the tabs
    Ref<PanelInventoryProfile> panelInventoryProfile;
    Ref<PanelInventoryAchievementsNew> panelInventoryAchievementsNew;  // its badge is on the menu
    std::vector<Ref<Button>> exitButtons;
    Ref<Button> buyVivuzivButton;
    Ref<Text> cashAmountText, vivuzivAmountText;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void UpdateMoney();
};
