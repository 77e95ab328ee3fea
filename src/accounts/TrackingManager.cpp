#include "accounts/TrackingManager.h"

#include "core/engine/CDebug.h"
#include "platform/services/Services.h"

void TrackingManager::DoTrack(const std::string& eventName, const AnalyticsParameters& payload) {
    Services::Analytics().LogAppEvent(eventName, 0, payload);
    Services::Analytics().LogEvent(eventName, payload);
    CDebug::Log("[TrackingManager].DoTrack[", eventName, "]");
}
