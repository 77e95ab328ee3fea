/*
 * Compares the device's reachability with `Connected` on each update and reports a difference: a
 * return at once, a loss only after `interval`.
 */
#include "accounts/NetworkManager.h"

#include "core/engine/G.h"
#include "platform/app/Device.h"
#include "platform/base/Time.h"

REGISTER_CLASS(NetworkManager)

NetworkManager* G::Network() {
    return NetworkManager::Instance();
}

bool NetworkManager::checkInternetConnection() const {
    if (DebugStatus > 0) return DebugStatus == 2;
    return Device::Reachability() != Device::Network::None;
}

void NetworkManager::Update() {
    bool isOnline = checkInternetConnection();
    if (framesToSkip > 0) {
        --framesToSkip;
        return;
    }
    // A loss that ends before `interval` is up lands here and clears the count, so short ones
    // never add up.
    if (isOnline == Connected) {
        timeElapsed = 0_s;
        return;
    }
    timeElapsed = timeElapsed + Seconds(Time::Delta());
    if (!isOnline && timeElapsed < interval) return;
    timeElapsed = isOnline ? 0_s : timeElapsed - interval;
    Report(isOnline);
}

void NetworkManager::Report(bool connected) {
    CDebug::Log("[NetworkManager].fireOnNetworkStateChanged : ", Connected, " != ", connected);
    // Set before the event, so that listeners who read `Connected` find the new state.
    Connected = connected;
    OnNetworkStateChanged(connected);
}
