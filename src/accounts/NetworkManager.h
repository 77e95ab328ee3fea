#pragma once

#include "core/engine/Singletons.h"

// Watches whether the device is online.
class NetworkManager : public PersistentSingletonBehaviour<NetworkManager> {
public:
    CLASS(NetworkManager, Component)

    bool Connected = true;
    Event<bool> OnNetworkStateChanged;  // a loss is told only after it has lasted for some seconds
};
