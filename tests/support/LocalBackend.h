#pragma once

#include "Backend.h"
#include "platform/data/Install.h"
#include "platform/web/FakeWeb.h"

class TestGame;

// Responds to a test's web requests with the code of the real server, from content/ and from what this game
// saved. Scripted responses of the test come first.
//
//     TestGame game;
//     LocalBackend server(game);
class LocalBackend : public Backend {
public:
    explicit LocalBackend(TestGame& game);

    // For scripted responses that let the server respond after all.
    FakeWeb::Response Handle(const FakeWeb::Request& request);
    // As if the test's own device asked, or one with another auth token. Empty for none.
    std::string Handle(const std::string& apiName, const std::string& request,
                       const std::string& authToken = Install::AuthToken());
    std::string HandleService(const std::string& service, const std::string& request,
                              const std::string& authToken = Install::AuthToken());
};
