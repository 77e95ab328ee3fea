#pragma once

#include "platform/services/LocalServices.h"
#include "platform/services/Services.h"
#include "support/TestGame.h"

// A game with the engine of the third-party services alone. It writes down the events that this engine
// raises.
class FirebaseGame : public TestGame {
public:
    void Start();  // what the test wants to find on the server is set before

    std::string& Setting(const std::string& name);  // on the server
    void SetVersions(const std::string& production, const std::string& staging,
                     const std::string& development);

    std::string TakeEvents() { return std::exchange(events, ""); }  // "logged on local-1;logged out local-1;"
    bool HasLogged(const std::string& part) const;

private:
    std::string events;
};
