#pragma once

#include <string>

// This install of the game, as its servers know it. What is here stays the same on every run, also after a
// sign-out.
class Install {
public:
    static std::string Identifier();  // the device ID, different on every device

    // The secret that authenticates this install: a server that has seen it with a player knows by it that
    // nobody else sends requests in that player's name. Only requests to the game's own servers carry it; it
    // is never saved with a game, logged or shown.
    static std::string AuthToken();
};
