#pragma once

#include "accounts/IThirdParty.h"
#include "core/engine/Logger.h"
#include "core/util/Backoff.h"
#include "platform/base/Callback.h"
#include "platform/services/AdsService.h"

ENUM(AdsStatus, unavailable, success, failed)

// Video ads: rewarded ads, and interstitials, which need no reward. One of each is kept loaded.
class AdsManager : public IThirdParty {
public:
    // The result comes once, synchronously when there is no ad. Only `success` earns the reward. Who calls
    // this while an ad is shown gets its result in place of the former caller.
    void ShowAdmobRewardedAd(Callback<AdsStatus> onFinished);
    void ShowAdmobInterstitial();  // when there is one
    void LoadInterstitialAd() { Load(interstitial); }
    void LoadRewardedAd() { Load(rewarded); }

    void Initialize() override;
    std::string ToString() const override { return "AdsManager"; }

private:
    static constexpr Logger Log{"Advertizement - "};

    struct Placement {
        std::string kind, name;  // "Rewarded", "Android_Rewarded"
        bool isLoaded = false;
        Backoff backoff;  // before the next try, when loading fails
    };
    void OnServiceReady(ServiceResult result);
    void Load(Placement& placement);
    void OnLoaded(Placement& placement, const ServiceResult& result);
    void Show(Placement& placement, Callback<AdEnding> ended);
    void OnRewardedEnded(AdEnding ending);

    Placement rewarded{.kind = "Rewarded"}, interstitial{.kind = "Interstitial"};
    bool isRewardedShown = false;
    Callback<AdsStatus> onRewardedFinished;
};
