#pragma once

#include "accounts/IThirdParty.h"
#include "core/engine/Logger.h"
#include "core/util/Backoff.h"
#include "platform/base/Callback.h"
#include "platform/services/AdsService.h"

ENUM(AdsStatus, unavailable, success, failed)

// Video ads: those that the player watches for a reward, and those in between. One of each is kept loaded.
class AdsManager : public IThirdParty {
public:
    // The answer comes once, within the call when there is no ad. Only `success` earns the reward. Who asks
    // while an ad is shown gets its answer in place of the one who asked before.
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
