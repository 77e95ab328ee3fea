#pragma once

#include "platform/base/Vector.h"

// What the player sees, in pixels.
class Screen {
public:
    static int Width();
    static int Height();
    static Vector2 Size() { return {float(Width()), float(Height())}; }
    static void SetSize(int width, int height);  // what the window reports, and tests choose
};
