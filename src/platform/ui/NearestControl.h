#pragma once

#include "platform/object/Component.h"

// Gives small controls larger touch targets: where others leave room, each also feels taps beside it, and the
// nearest one wins. `touched` is what lies under the finger. It keeps the tap when it feels taps itself,
// unless it is only the ground that the control lies on. Null when no control is meant.
SceneObject* NearestControl(Vector2 screenPoint, SceneObject* touched);

// Makes an object with a PointerDownHandler such a control. Buttons and the like are without it.
class FingerTarget : public Component {
public:
    CLASS(FingerTarget, Component)
};
