#pragma once

#include "accounts/IThirdParty.h"
#include "core/records/CurrencyType.h"
#include "platform/services/AnalyticsService.h"

struct InviteData;

// Tells the analytics services what players do. Each event is also added up as a statistic of its name.
class TrackingManager : public IThirdParty {
public:
    void DoTrack(const std::string& eventName, const AnalyticsParameters& payload = {});
    void DoTrack(const std::string& eventName, double value, const AnalyticsParameters& payload = {});
    void DoTrackOnce(const std::string& eventName);  // once an install

    void TrackAppOpen();
    void LogGoToMainMenu();
    void TrackEventShare(const std::string& contentType, const std::string& itemID,
                         AnalyticsParameters payload = {});
    void TrackEventEarnVirtualCurrency(CurrencyType type, double amount);
    void TrackEventSpendVirtualCurrency(const std::string& itemName, CurrencyType type, double price,
                                        AnalyticsParameters payload = {});
    void TrackEventUnlockAchievement(const std::string& achievementID);
    void TrackNumberOfLogins(const std::string& accountType);

    std::string ToText() const override { return "TrackingManager"; }
};
