#include "accounts/TrackingManager.h"

#include "core/data/SaveDataManager.h"
#include "core/engine/CDebug.h"
#include "core/engine/G.h"
#include "platform/services/Services.h"

void TrackingManager::DoTrack(const std::string& eventName, const AnalyticsParameters& payload) {
    DoTrack(eventName, 0, payload);
}

void TrackingManager::DoTrack(const std::string& eventName, double value,
                              const AnalyticsParameters& payload) {
    Services::Analytics().LogAppEvent(eventName, value, payload);
    Services::Analytics().LogEvent(eventName, payload);
    CDebug::Log("[TrackingManager].DoTrack[", eventName, "]");
}

void TrackingManager::DoTrackOnce(const std::string& eventName) {
    if (G::Save().GetInteger(eventName) != 0) return;
    DoTrack(eventName);
    G::Save().SetInteger(eventName, 1);
}
