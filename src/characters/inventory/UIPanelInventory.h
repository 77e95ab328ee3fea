#pragma once

#include "ui/popups/UIPopup.h"

class Character;

ENUM(PanelInventoryType, Avatar, Achievement, Trophies, PlatinumKey)

// Portraits, achievements, trophies and icons in four tabs: a panel of the floating menu.
class UIPanelInventory : public UIPopup {
public:
    CLASS(UIPanelInventory, UIPopup)

    void OpenInventoryTo(PanelInventoryType type);
    void OpenInventoryAvatar(Character& character);
    using UIPopup::Hide;
    void Hide(Action callback);  // which runs once it is gone
    void PreviewExpression(std::shared_ptr<Sprite> sprite);
    void AvatarsRefreshSelectedStatus();  // the player wears another face
};
