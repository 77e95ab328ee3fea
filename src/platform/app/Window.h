#pragma once

// The window with its graphics. It tells Screen, Input and Application what the player does.
//
// With SDL_VIDEODRIVER=offscreen in the environment it works without any display.
class Window {
public:
    Window(int width, int height);  // throws when there is no way to draw
    ~Window();
    Window(const Window&) = delete;

    void HandleEvents();
    void WaitForEvent();  // while the game is paused
    bool ShowFrame();     // what has been drawn; false when that is to be seen already

private:
    struct Handles;
    void ApplySettings();

    Handles* handles;
};
