#include "ui/menus/Doors.h"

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

void ShowPopupOnDevelopment() {
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sDescription = "UIPanelMainMenu_OnDevelopment_Desc",
                          .sOptionYES = "UIPanelMainMenu_OnDevelopment_Yes"});
}
