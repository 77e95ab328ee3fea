/*
 * Compares the device's reachability with the last reported state in each frame and raises an
 * event when they differ. A return of the network is reported in the same frame. A loss is
 * reported only once the frame times add up to 5 seconds, and one online frame in between sets the
 * count back to zero.
 */
#include "backend/NetworkManager.h"

#include "core/config/IGameConfig.h"
#include "platform/app/Device.h"
#include "platform/base/Time.h"

REGISTER_CLASS(NetworkManager)

NetworkManager* G::Network() {
    return NetworkManager::Instance();
}

// As with the server that comes with the game: a computer without any network can play with it.
static bool IsServerHere() {
    const std::string& address = G::GameConfig().GetAPIURL();
    return address.starts_with("http://127.0.0.1:") || address.starts_with("http://localhost:");
}

bool NetworkManager::checkInternetConnection() const {
    if (DebugStatus > 0) return DebugStatus == 2;
    return Device::Reachability(IsServerHere()) != Device::Network::None;
}

void NetworkManager::Update() {
    if (framesToSkip > 0) {
        --framesToSkip;
        return;
    }
    bool isOnline = checkInternetConnection();
    if (isOnline == Connected) {
        timeElapsed = 0_s;
        return;
    }
    timeElapsed = timeElapsed + Seconds(Time::Delta());
    if (!isOnline && timeElapsed < lossDebounce) return;
    timeElapsed = isOnline ? 0_s : timeElapsed - lossDebounce;
    Report(isOnline);
}

void NetworkManager::Report(bool connected) {
    CDebug::Log("[NetworkManager].fireOnNetworkStateChanged : ", Connected, " != ", connected);
    // Set before the event goes out, so that a listener reading Connected finds the new state.
    Connected = connected;
    OnNetworkStateChanged(connected);
}
