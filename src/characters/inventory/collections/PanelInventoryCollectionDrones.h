#pragma once

#include "platform/object/Component.h"

// All drones, one of which has the chapter.
class PanelInventoryCollectionDrones : public Component {
public:
    CLASS(PanelInventoryCollectionDrones, Component)
};
