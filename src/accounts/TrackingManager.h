#pragma once

#include "platform/services/AnalyticsService.h"

// Tells the analytics services what players do.
class TrackingManager {
public:
    void DoTrack(const std::string& eventName, const AnalyticsParameters& payload = {});
    void DoTrackOnce(const std::string& eventName);  // once an install
};
