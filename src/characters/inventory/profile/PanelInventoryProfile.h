#pragma once

#include "platform/object/Component.h"

// Who the player is, and everybody met so far: the first page of the inventory.
class PanelInventoryProfile : public Component {
public:
    CLASS(PanelInventoryProfile, Component)

    void Show();
};
