#pragma once

#include "core/engine/Singletons.h"

// Watches whether the device is online.
class NetworkManager : public PersistentSingletonBehaviour<NetworkManager> {
public:
    CLASS(NetworkManager, Component)

    bool Connected = true;
    Event<bool> OnNetworkStateChanged;  // a loss is told only after it has lasted for some seconds

    bool checkInternetConnection() const;
    int DebugStatus = 0;  // for developers: 1 plays being offline, 2 being online
};
