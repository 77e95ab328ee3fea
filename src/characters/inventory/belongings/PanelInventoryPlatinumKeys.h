#pragma once

#include "platform/object/Component.h"

// Where icons become platinum keys.
class PanelInventoryPlatinumKeys : public Component {
public:
    CLASS(PanelInventoryPlatinumKeys, Component)

    void UpdateUI();
};
