#pragma once

#include "platform/reflect/Enum.h"
#include "platform/services/ServiceResult.h"

// How showing an ad ended. Only a completed one earns its reward.
ENUM(AdEnding, Completed, Skipped, Unknown, Failed, Unavailable)

// Video ads. Each placement ("Android_Rewarded", "iOS_Interstitial") is loaded anew before every showing.
class AdsService {
public:
    virtual ~AdsService() = default;

    // "privacy", "mode", "none"
    virtual void SetMetadata(std::string category, std::string key, std::string value) = 0;
    virtual void Initialize(std::string gameId, bool testMode, Callback<ServiceResult> done) = 0;
    virtual void Load(std::string placement, Callback<ServiceResult> done) = 0;

    // A rewarded ad that is not loaded ends as Unavailable inside the call; everything else in a later frame.
    virtual void Show(std::string placement, Callback<AdEnding, ServiceResult> ended) = 0;
};
