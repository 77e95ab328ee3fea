/*
 * Keeps the screen's size and pixel density for one run of the game, starting at 1920 x 1080 and
 * unmeasured. A density of 0 or less means unknown and is then estimated from the size.
 */
#include "platform/base/Screen.h"

#include "platform/base/PerGame.h"

namespace {

struct ScreenSize {
    int width = 1920, height = 1080;
    float pixelsPerMillimetre = 0;
};

PerGame<ScreenSize> size;

}  // namespace

int Screen::Width() {
    return size->width;
}

int Screen::Height() {
    return size->height;
}

float Screen::PixelsPerMillimetre() {
    constexpr float phoneDiagonal = 6 * 25.4f;
    // At 1920 x 1080 the diagonal is about 2203 pixels; over 152.4 mm that makes about 14.5 pixels
    // per millimetre.
    return IsMeasured() ? size->pixelsPerMillimetre : Size().Length() / phoneDiagonal;
}

bool Screen::IsMeasured() {
    return size->pixelsPerMillimetre > 0;
}

void Screen::SetSize(int width, int height, float pixelsPerMillimetre) {
    *size = {width, height, pixelsPerMillimetre};
}
