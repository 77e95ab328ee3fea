#pragma once

#include "platform/object/Component.h"

// The portraits that the player has worn.
class PanelInventoryAvatar : public Component {
public:
    CLASS(PanelInventoryAvatar, Component)

    void UpdateUI();
    void RefreshSelectedStatus();
};
