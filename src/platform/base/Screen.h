#pragma once

#include "platform/base/Vector.h"

// What the player sees, in pixels. There is no safe area: notches and round corners are not considered.
class Screen {
public:
    static int Width();
    static int Height();
    static Vector2 Size() { return {float(Width()), float(Height())}; }
    static float PixelsPerMillimetre();  // the pixel density (DPI), a measure for all that fingers touch
    static bool IsMeasured();            // else that is a guess

    // What the window reports, and tests choose. A device that does not tell how dense its screen is counts
    // as a phone of six inches.
    static void SetSize(int width, int height, float pixelsPerMillimetre = 0);
};
