#pragma once

#include "core/engine/Singletons.h"

// Watches whether the device is online.
class NetworkManager : public PersistentSingletonBehaviour<NetworkManager> {
public:
    CLASS(NetworkManager, Component)
};
