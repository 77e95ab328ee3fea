#pragma once

#include "platform/object/Component.h"

// Achievements of the older inventory: none yet.
class PanelInventoryAchievements : public Component {
public:
    CLASS(PanelInventoryAchievements, Component)

    void UpdateUI();
};
