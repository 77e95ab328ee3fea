#pragma once

#include <cstdint>

#include "platform/base/Vector.h"

// The window with its graphics. It tells Screen, Input and Application what the player does.
//
// With SDL_VIDEODRIVER=offscreen in the environment it is headless: it needs no display.
class Window {
public:
    Window(int width, int height);  // throws when there is no way to draw
    ~Window();
    Window(const Window&) = delete;

    void HandleEvents();
    void WaitForEvent();  // while the game is paused
    bool Present();       // what has been drawn; false when that is to be seen already

    static void Resize(int width, int height);  // the open one; without any, the screen of a test

private:
    struct Handles;
    void ApplySettings();
    void RestoreGraphics();
    void ReportMouse(int x, int y);
    void ReportFinger(int64_t id, uint32_t type, Vector2 position);
    void ForgetFingers();

    Handles* handles;
};
