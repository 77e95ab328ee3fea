#pragma once

#include "platform/object/Component.h"

// For authors: writes down which things a picture holds.
class HiddenObjectContainer : public Component {
public:
    CLASS(HiddenObjectContainer, Component)
    METHODS(checkChild)

    // {"name": ["Teacup", ...]} in the game's folder, in a file named after this object. Without the scenery.
    void checkChild();
};
