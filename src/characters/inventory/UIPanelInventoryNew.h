#pragma once

#include "ui/popups/UIPopup.h"

class PanelInventoryAchievementsNew;
class PanelInventoryItem;
class PanelInventoryProfile;

// Who plays, and all that the player owns and has achieved.
class UIPanelInventoryNew : public UIPopup {
public:
    CLASS(UIPanelInventoryNew, UIPopup)

    void OnClickClose();
};
