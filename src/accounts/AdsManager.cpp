/*
 * Keeps an ad of each placement loaded and shows it on request. Initialize names the placements
 * and starts the service, whose answer sets off both loads. After that the cycle feeds itself: a
 * failed load is tried again after a wait, and an ad that has ended, however it went, is followed
 * by a new load.
 */
#include "accounts/AdsManager.h"

#include <utility>

#include "core/config/IGameConfig.h"
#include "core/engine/MainThread.h"
#include "core/util/Util.h"
#include "platform/services/Services.h"

// ---- Getting ready

void AdsManager::Initialize() {
    isStarted = true;
    isPaused = false;
    Log("Ads initialized? ", Initialized());
    std::string platform = Util::GetPlatformName();
    for (Placement* placement : {&rewarded, &interstitial})
        placement->name = platform + "_" + placement->kind;
    const IGameConfig& config = G::GameConfig();
    std::string gameId = platform == "iOS" ? config.AdsGameIdIOS() : config.AdsGameIdAndroid();
    Services::Ads().Initialize(gameId, false, {this, &AdsManager::OnServiceReady});
}

void AdsManager::OnServiceReady(ServiceResult result) {
    if (!Usable()) return;  // the game has gone on without it
    if (!result.Succeeded()) {
        Log("Ads initialization failed: ", result.Error());
        return GiveUp();
    }
    ReportReady();
    Services::Ads().SetMetadata("privacy", "mode", "none");
    LoadInterstitialAd();
    LoadRewardedAd();
}

void AdsManager::Load(Placement& placement) {
    placement.isLoaded = false;
    Log("Loading Ad: ", placement.name);
    // The reference outlives this call, as both placements are members of the manager.
    auto onLoaded = [&](const ServiceResult& result) { OnLoaded(placement, result); };
    Services::Ads().Load(placement.name, {this, onLoaded});
}

void AdsManager::OnLoaded(Placement& placement, const ServiceResult& result) {
    placement.isLoaded = result.Succeeded();
    if (placement.isLoaded) {
        Log("Ads: ", placement.kind, " loaded");
        placement.backoff.Reset();
        return;
    }
    Log("Error loading Ad Unit: ", placement.name, " - ", result.Error());
    // The wait comes from the placement's own backoff, so trouble with one kind does not slow the
    // other.
    MainThread::Instance()->ExecuteAsync({this, [&] { Load(placement); }}, placement.backoff.Next());
}

// ---- Showing

// Whatever becomes of it, the ad is used up and the next one is loaded.
void AdsManager::Show(Placement& placement, Callback<AdEnding> ended) {
    Log("Showing Ad: ", placement.name);
    placement.isLoaded = false;
    // The ad ends after this method has returned, so `ended` is copied.
    auto onEnded = [=, &placement, this](AdEnding ending, const ServiceResult& result) {
        if (ending == AdEnding::Failed)
            Log("Error showing Ad Unit ", placement.name, ": ", result.Error());
        else
            Log("Ads: ", placement.kind, " shown, load new one");
        // The next load has not begun yet, so whoever asks for another ad from here is usually
        // told that none is available.
        ended(ending);
        Load(placement);
    };
    auto show = [&] { Services::Ads().Show(placement.name, {this, onEnded}); };
    // An ad that could not even be started ends here as failed, so that the caller is not left
    // waiting.
    if (!TryRun(placement.name, show)) onEnded(AdEnding::Failed, {});
}

void AdsManager::ShowAdmobRewardedAd(Callback<AdsStatus> onFinished) {
    // While an ad is shown isLoaded is already false, so isRewardedShown lets a second caller
    // through to take over the result.
    if (!isRewardedShown && !rewarded.isLoaded) return onFinished(AdsStatus::unavailable);
    onRewardedFinished = std::move(onFinished);
    // The flag is set before Show, which may fail at once and have OnRewardedEnded clear it; set
    // afterwards, it would stay true and block later ads.
    if (!std::exchange(isRewardedShown, true)) Show(rewarded, {this, &AdsManager::OnRewardedEnded});
}

void AdsManager::OnRewardedEnded(AdEnding ending) {
    isRewardedShown = false;
    AdsStatus status = ending == AdEnding::Completed     ? AdsStatus::success
                       : ending == AdEnding::Unavailable ? AdsStatus::unavailable
                                                         : AdsStatus::failed;
    // Taken out first, as who hears it may ask for the next ad.
    std::exchange(onRewardedFinished, {})(status);
}

void AdsManager::ShowAdmobInterstitial() {
    if (interstitial.isLoaded) Show(interstitial, {});
}
