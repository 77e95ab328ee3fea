#pragma once

#include "platform/object/Component.h"

// What the player has achieved, and what is still to do.
class PanelInventoryAchievementsNew : public Component {
public:
    CLASS(PanelInventoryAchievementsNew, Component)

    void UpdateUI();
};
