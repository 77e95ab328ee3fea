#pragma once

#include "core/engine/Logger.h"
#include "core/engine/Singletons.h"

struct APIResult;
struct EventItem;

// Hears what the phone's own side reports: the install referrer, which is the campaign that led to this
// install, and the token for push notifications.
class ThirdPartyGo : public PersistentSingletonBehaviour<ThirdPartyGo> {
public:
    CLASS(ThirdPartyGo, Component)
    METHODS(OnReferrerReceived)

    void OnReferrerReceived(std::string referrer);  // "utm_source=...&utm_medium=..."
    void OnTokenReceived(std::string token);        // a secret

protected:
    void Awake() override;

private:
    static constexpr Logger Log{"[ThirdPartyGo]."};

    void OnEventCalled(EventItem& item);
    void TrackInstall(const std::string& referrer);
    void OnInstallTracked(const APIResult& response);

    bool referrerProcessed = false, processing = false;
};
