#pragma once

#include "accounts/IThirdParty.h"
#include "platform/base/Callback.h"
#include "platform/reflect/Enum.h"

ENUM(AdsStatus, unavailable, success, failed)

// Video ads: those that the player watches for a reward, and those in between.
class AdsManager : public IThirdParty {
public:
    // The answer comes once. Only `success` earns the reward.
    void ShowAdmobRewardedAd(Callback<AdsStatus> onFinished);
    void ShowAdmobInterstitial();  // when there is one

    std::string ToText() const override { return "AdsManager"; }
};
