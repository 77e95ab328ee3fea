#pragma once

#include "platform/object/Component.h"

// The door of the library, before the very first night.
class UIPrologueScene : public Component {
public:
    CLASS(UIPrologueScene, Component)
    METHODS(UI_Exit)

    void UI_Exit();  // into the story
};
