#pragma once

#include "characters/inventory/avatars/AvatarItem.h"
#include "ui/framework/NotifBadge.h"
#include "ui/widgets/VirtualizedGrid.h"

class Character;

// The portraits that the player has used as avatar, and the way to others.
class PanelInventoryAvatar : public Component {
public:
    CLASS(PanelInventoryAvatar, Component)
    FIELDS(avatarContainer, prefabAvatarItem, textNotification, buttonMoods, _notifBadge)

    void UpdateUI();
    void ShowAppearance(const Character& character);  // scrolls to the portraits of this one
    void refreshNotifBadge();
    void RefreshSelectedStatus();  // the player has another avatar

    Ref<VirtualizedGrid> avatarContainer;
    Ref<AvatarItem> prefabAvatarItem;
    Ref<Text> textNotification;
    Ref<SceneObject> buttonMoods;  // other portraits of the avatar's character
    Ref<NotifBadge> _notifBadge;   // how many of the whole cast are new

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Load();

    std::vector<CharExpression*> used;
    bool isSetUp = false;
};
