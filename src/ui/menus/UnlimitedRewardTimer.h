#pragma once

#include "platform/object/Component.h"

// Counts down the rewards that the player may use without limit for a while.
class UnlimitedRewardTimer : public Component {
public:
    CLASS(UnlimitedRewardTimer, Component)

    void Show(SceneObject* container);  // moves there; none stays where it is
};
