#pragma once

#include "core/engine/CDebug.h"
#include "core/engine/Singletons.h"
#include "platform/base/Seconds.h"

// Watches whether the device is online.
class NetworkManager : public PersistentSingletonBehaviour<NetworkManager> {
public:
    CLASS(NetworkManager, Component)

    bool Connected = true;
    Event<bool> OnNetworkStateChanged;  // a loss is told only after it has lasted for some seconds

    bool checkInternetConnection() const;
    int DebugStatus = 0;  // for developers: 1 plays being offline, 2 being online

    // For what a server has not answered, or not well: an error, unless the device was offline meanwhile.
    template <class... Parts>
    static void LogFailure(const Parts&... parts) {
        WasOffline() ? CDebug::LogWarning(parts...) : CDebug::LogError(parts...);
    }

protected:
    void Update() override;

private:
    void Report(bool connected);
    static bool WasOffline();  // for as long as a question may still wait for its answer

    static constexpr Seconds interval = 5_s;  // how long a loss has to last
    Seconds timeElapsed;                      // since it began
    int framesToSkip = 3;
    double lastOffline = -1e9;  // in real time
};

namespace G {
NetworkManager* Network();  // none while the game quits
}
