/*
 * Runs the Firebase manager in a small engine and records its events in one string, where their
 * order can be compared. Start subscribes before anything is initialized, so events raised on the
 * way are recorded too. The settings go to the server side of the fake config service, and a test
 * that wants them seen during Start has to write them before it.
 */
#include "support/FirebaseGame.h"

#include "backend/FirebaseManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "platform/base/Log.h"

void FirebaseGame::Start() {
    using User = SignedInUser;
    FirebaseManager& firebase = G::Firebase();
    firebase.OnNeedUpdate += [this] { events += "need update;"; };
    firebase.OnLoggedOn += [this](User user) { events += "logged on " + user.Id + ";"; };
    firebase.OnLoggedOut += [this](User user) { events += "logged out " + user.Id + ";"; };
    firebase.OnConnected += [this](User user, SocialAccountSave account) {
        // User u1 with an account of type X gives "connected u1 X;".
        events += "connected " + user.Id + " " + account.AccountType + ";";
    };
    firebase.OnDisconnected += [this](User user, SocialAccountSave account) {
        events += "disconnected " + user.Id + " " + account.AccountType + ";";
    };
    firebase.OnAuthFailed += [this](std::string message, SocialAccountSave account) {
        events += "failed " + account.AccountType + " " + message + ";";
    };
    firebase.OnConnectCancelled += [this] { events += "cancelled;"; };
    firebase.OnGuestLoginFailed += [this] { events += "guest failed;"; };

    GameEngine& engine = *G::Engine();
    engine.AddSubEngine(G::EventQueue());
    engine.AddSubEngine(firebase);
    // Both engines are added before this call. The event queue is then initialized ahead of
    // Firebase, and the authentication is set up last.
    engine.PreInit();
    G::EventQueue().StartInitializeEngine();
    firebase.StartInitializeEngine();
    firebase.SetUpAuth();
}

// Returns a reference into the server's values, so an assignment changes them in place. Callers
// pass only the end of the key, such as "staging".
std::string& FirebaseGame::Setting(const std::string& name) {
    return FakeService::Of<LocalConfigService>(Services::Config())
        .onServer["thornwake_hidden_objects_" + name];
}

void FirebaseGame::SetVersions(const std::string& production, const std::string& staging,
                               const std::string& development) {
    Setting("production") = production;
    Setting("staging") = staging;
    Setting("development") = development;
}

// Looks at entries of every level and minds upper and lower case.
bool FirebaseGame::HasLogged(const std::string& part) const {
    const auto& entries = Log::Entries();
    return std::any_of(entries.begin(), entries.end(),
                       [&](const Log::Entry& entry) { return entry.text.find(part) != std::string::npos; });
}
