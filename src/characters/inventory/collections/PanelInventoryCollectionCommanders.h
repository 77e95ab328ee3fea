#pragma once

#include "platform/object/Component.h"

// All commanders, one of whom has the chapter.
class PanelInventoryCollectionCommanders : public Component {
public:
    CLASS(PanelInventoryCollectionCommanders, Component)
};
