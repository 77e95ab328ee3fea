#pragma once

#include "platform/object/Component.h"

// The icons that the player has collected.
class PanelInventoryConversionAffinityIcons : public Component {
public:
    CLASS(PanelInventoryConversionAffinityIcons, Component)
};
