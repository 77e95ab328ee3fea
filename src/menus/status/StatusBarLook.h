#pragma once

#include <vector>

#include "platform/object/SceneObject.h"

// How the status bar looks while a panel takes the screen below it: the amounts, and nothing that leads away.
class StatusBarLook {
public:
    void Use();
    void Restore();  // nothing when it is not in use

private:
    struct Was {
        Ref<SceneObject> part;
        bool isActive;
    };
    std::vector<Was> before;
};
