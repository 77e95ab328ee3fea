#pragma once

#include "core/engine/CDebug.h"
#include "core/engine/Singletons.h"
#include "platform/base/Seconds.h"

// Watches whether the device is online.
class NetworkManager : public PersistentSingletonBehaviour<NetworkManager> {
public:
    CLASS(NetworkManager, Component)

    bool Connected = true;
    Event<bool> OnNetworkStateChanged;  // a loss is debounced: it has to last for some seconds

    bool checkInternetConnection() const;
    int DebugStatus = 0;  // for developers: 1 plays being offline, 2 being online

protected:
    void Update() override;

private:
    void Report(bool connected);

    static constexpr Seconds lossDebounce = 5_s;  // how long a loss has to last
    Seconds timeElapsed;                          // since it began
    int framesToSkip = 3;
};

namespace G {
NetworkManager* Network();  // null while the game quits
}
