#pragma once

#include "accounts/FacebookManager.h"
#include "accounts/GoogleManager.h"
#include "accounts/NativeWrapper.h"
#include "accounts/TrackingManager.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/Singletons.h"

// The outside services: signing in, sharing, ads, analytics, the phone itself.
class ThirdPartyManager : public PersistentSingletonBehaviour<ThirdPartyManager>, public BaseEngine {
public:
    CLASS(ThirdPartyManager, Component)

    NativeWrapper Native;
    TrackingManager Tracking;
    FacebookManager Facebook;
    GoogleManager Google;

    bool UseUpdate() const override { return true; }
    std::string ToText() const override { return ClassName(); }

protected:
    double UpdateInterval() const override { return 0; }
};
