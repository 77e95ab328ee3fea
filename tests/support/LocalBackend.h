#pragma once

#include "Backend.h"

class TestGame;

// Answers a test's web requests with the code of the real server, from content/ and from what this game
// saved. Lines of the test's script come first.
//
//     TestGame game;
//     LocalBackend server(game);
class LocalBackend : public Backend {
public:
    explicit LocalBackend(TestGame& game);

    std::string Answer(const std::string& apiName, const std::string& request);  // empty for none
};
