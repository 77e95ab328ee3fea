#include "accounts/NetworkManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(NetworkManager)

NetworkManager* G::Network() {
    return NetworkManager::Instance();
}
