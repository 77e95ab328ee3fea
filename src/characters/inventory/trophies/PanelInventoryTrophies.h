#pragma once

#include "platform/object/Component.h"

// The trophies, as the older inventory shows them.
class PanelInventoryTrophies : public Component {
public:
    CLASS(PanelInventoryTrophies, Component)

    void UpdateUI();
};
