#pragma once

#include "platform/object/Component.h"

// Whom the player has met in this story.
class PanelInventoryCollectionCharacters : public Component {
public:
    CLASS(PanelInventoryCollectionCharacters, Component)
};
