#include "platform/base/Screen.h"

#include "platform/base/PerGame.h"

namespace {

struct ScreenSize {
    int width = 1920, height = 1080;
};

PerGame<ScreenSize> size;

}  // namespace

int Screen::Width() {
    return size->width;
}

int Screen::Height() {
    return size->height;
}

void Screen::SetSize(int width, int height) {
    *size = {width, height};
}
