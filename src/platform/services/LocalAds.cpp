/*
 * Plays ads without showing any. Load notes a placement as loaded once its result succeeds, and
 * Show uses that up, so each showing needs a Load that has already been delivered.
 */
#include "platform/services/LocalAds.h"

void LocalAds::SetMetadata(std::string category, std::string key, std::string value) {
    Record("SetMetadata", {category, key, value});
}

void LocalAds::Initialize(std::string gameId, bool testMode, Callback<ServiceResult> done) {
    Respond("Initialize", {gameId, testMode}, done);
}

void LocalAds::Load(std::string placement, Callback<ServiceResult> done) {
    Respond("Load", {placement}, [=, this](const ServiceResult& result) {
        if (result.Succeeded()) loaded.insert(placement);
        done(result);
    });
}

void LocalAds::Show(std::string placement, Callback<AdEnding, ServiceResult> ended) {
    // Tests and uses up the loaded ad in one step, even if the showing then fails. A showing
    // without an ad takes no script, which stays for the next one.
    if (!loaded.erase(placement)) {
        Record("Show", {placement});
        ServiceResult notLoaded = ServiceResult::Failed(placement + " is not loaded");
        if (placement.find("Rewarded") != placement.npos)
            ended(AdEnding::Unavailable, notLoaded);
        else
            Later([=] { ended(AdEnding::Failed, notLoaded); });
        return;
    }
    Respond("Show", {placement}, [=, this](const ServiceResult& result) {
        bool hasFailed = result.kind == ServiceResult::Kind::Failed;
        // `ending` is read on delivery, so a test can still change it after calling Show.
        ended(hasFailed ? AdEnding::Failed : result.IsCancelled() ? AdEnding::Skipped : ending, result);
    });
}
