#pragma once

#include <functional>

#include "support/PlayerGame.h"

// A screen that the player can open from home.
struct GameScreen {
    const char* name;
    std::function<void()> open;
    const char* page = nullptr;  // the object that holds its texts, where they are to be read
};

// For tests that look at every screen, after StartAtHome.
std::vector<GameScreen> AllScreens(PlayerGame& game);
