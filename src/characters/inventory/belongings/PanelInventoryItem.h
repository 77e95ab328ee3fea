#pragma once

#include "platform/object/Component.h"

// Keys and time travel that the player owns.
class PanelInventoryItem : public Component {
public:
    CLASS(PanelInventoryItem, Component)

    void Show();
};
