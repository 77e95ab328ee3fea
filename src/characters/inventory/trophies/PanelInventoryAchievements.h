#pragma once

#include "characters/inventory/trophies/AchievementItem.h"

// Achievements of the older inventory. There are none yet, and a note says so.
class PanelInventoryAchievements : public Component {
public:
    CLASS(PanelInventoryAchievements, Component)
    FIELDS(container, prefabAchievementItem, textNotification)

    void UpdateUI();
    AchievementItem* AddAchievementItem();  // at the end of the list

    Ref<SceneObject> container;
    Ref<AchievementItem> prefabAchievementItem;
    Ref<Text> textNotification;
};
