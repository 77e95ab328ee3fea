#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Toggle.h"

class Character;
class PanelInventoryAchievements;
class PanelInventoryAvatar;
class PanelInventoryPlatinumKeys;
class PanelInventoryTrophies;

ENUM(PanelInventoryType, Avatar, Achievement, Trophies, PlatinumKey)

// Portraits, achievements, trophies and icons in four tabs: a panel of the floating menu, below its strip.
// Players see it only when they press the platinum keys on the page with the chapters. Their own portrait in
// the strip opens UIPanelInventoryNew.
class UIPanelInventory : public UIPopup {
public:
    CLASS(UIPanelInventory, UIPopup)
    FIELDS(toggles, pages, avatars, achievements, trophies, platinumKeys)

    void OpenInventoryTo(PanelInventoryType type);
    void OpenInventoryAvatar(Character& character);
    void Show() override;
    void Hide() override;
    void Hide(Action callback);  // which runs once it is gone
    void HideFinish() override;

    void OnToggleChanged(bool isSelected);
    void ShowTutorial(int type);  // of a tab, once

    std::vector<Ref<Toggle>> toggles;     // by PanelInventoryType
    std::vector<Ref<SceneObject>> pages;  // the same
    Ref<PanelInventoryAvatar> avatars;
    Ref<PanelInventoryAchievements> achievements;
    Ref<PanelInventoryTrophies> trophies;
    Ref<PanelInventoryPlatinumKeys> platinumKeys;

protected:
    void Awake() override;

private:
    void ShowPage();

    Action _callback;
};
