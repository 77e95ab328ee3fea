#pragma once

// What the phone itself does for the game.
class NativeWrapper {
public:
    void QuitApplication();
    void RestartApplication();
};
