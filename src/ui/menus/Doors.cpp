#include "ui/menus/Doors.h"

#include "hidden_object/level/CoreEngineLoader.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIMenu.h"
#include "ui/popups/UIPopupManager.h"

void OpenDoor(const std::string& popupName, const Action& open) {
    HasPopup(popupName) ? open() : ShowPopupOnDevelopment();
}

void OpenDoor(const std::string& popupName, void (UIPopupManager::*open)()) {
    OpenDoor(popupName, {G::Popup(), open});
}

bool HasPopup(const std::string& popupName) {
    return G::Popup()->Queue().GetPopupPrefab(popupName);
}

void GoToPage(PanelMenuType page) {
    if (UIMenu* menu = G::UI()->menu) menu->OnGotoPanel(page);
}

static void ShowLadder() {
    G::UI()->isStoryMode = false;
    GoToPage(PanelMenuType::miniGame);
}

void OpenLadder() {
    CoreEngineLoader& loader = *G::CoreEngineLoader();
    loader.loaderSceneActive ? loader.UnloadGameEngine(ShowLadder) : ShowLadder();
}

void ShowPopupOnDevelopment() {
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sDescription = "UIPanelMainMenu_OnDevelopment_Desc",
                          .sOptionYES = "UIPanelMainMenu_OnDevelopment_Yes"});
}
