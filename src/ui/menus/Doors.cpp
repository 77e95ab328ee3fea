#include "ui/menus/Doors.h"

#include "ui/popups/UIPopupManager.h"

void OpenDoor(const std::string& popupName, const Action& open) {
    G::Popup()->Queue().GetPopupPrefab(popupName) ? open() : ShowPopupOnDevelopment();
}

void ShowPopupOnDevelopment() {
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sDescription = "UIPanelMainMenu_OnDevelopment_Desc",
                          .sOptionYES = "UIPanelMainMenu_OnDevelopment_Yes"});
}
