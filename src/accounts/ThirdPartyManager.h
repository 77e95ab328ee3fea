#pragma once

#include <vector>

#include "accounts/AdsManager.h"
#include "accounts/AndroidNotifManager.h"
#include "accounts/AndroidWrapper.h"
#include "accounts/IAPManager.h"
#include "accounts/ShareSocialManager.h"
#include "accounts/ThirdPartyGo.h"
#include "accounts/TrackingManager.h"
#include "accounts/signin/FacebookManager.h"
#include "accounts/signin/GoogleManager.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/Singletons.h"
#include "platform/routine/Routine.h"

// The third-party services: buying, signing in, sharing, ads, analytics, the operating system. It begins once
// the settings of the environment are there, and much of the game waits for it.
class ThirdPartyManager : public PersistentSingletonBehaviour<ThirdPartyManager>, public BaseEngine {
public:
    CLASS(ThirdPartyManager, Component)

    // In the order in which they take their steps.
    IAPManager IAP;
    FacebookManager Facebook;
    ShareSocialManager ShareSocial;
    AdsManager Ads;
    TrackingManager Tracking;
    GoogleManager Google;
    AndroidWrapper Native;  // quits the game even before all this
    AndroidNotifManager Notif;

    std::vector<IThirdParty*> ThirdParties;    // empty until they are initialized
    void AddThirdParty(IThirdParty& adapter);  // another one, before that
    Ref<::ThirdPartyGo> ThirdPartyGo;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;
    void PreInit() override;
    void PauseEngine() override;
    void StopEngine() override;
    void ResetEngine() override;
    void UpdateTimeElapsed(double timeElapsed) override;
    std::string ToString() const override { return ClassName(); }

protected:
    void Awake() override;
    void SetUp() override;
    void Begin() override;

private:
    void InitThirdParties();
    Routine GiveUpTimedOut();
    void OnSubEngineInitialized(IThirdParty& adapter);
    void CompleteWhenAllAreReady();
    template <class Step>
    void ForEachUsable(Step step);

    bool hasBegun = false;
};

namespace G {
ThirdPartyManager* ThirdParty();  // null while the game quits
}
