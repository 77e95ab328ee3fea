#pragma once

#include "platform/base/Vector.h"

// Another way to show what has been drawn: unlike a full swap it preserves the back buffer, to be drawn over
// in the next frame. Only some windows have it.
class PartialSwap {
public:
    PartialSwap();                // for the current graphics context
    bool Show(const Rect& area);  // in whole pixels; false when there is no such way, or not now

private:
    using Copy = void (*)(void* display, unsigned long window, int x, int y, int width, int height);

    Copy copy = nullptr;
    void* display = nullptr;
    unsigned long window = 0;
};
