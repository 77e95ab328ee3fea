#pragma once

#include "platform/base/Vector.h"

class SceneObject;

// Prevents tap-through. Impatient fingers tap twice, and the second of two quick taps on one spot is meant
// for what the first one has met: when that has gone, moved away or been shown anew, or lies below something
// new, the second means nothing.
class QuickTaps {
public:
    // For each press as it begins: whether the tap target that lies there now is meant.
    static bool IsMeant(Vector2 position, SceneObject* target);
    static void Lifted();  // a finger that has not dragged
};
