#include "platform/services/LocalAds.h"

void LocalAds::SetMetadata(std::string category, std::string key, std::string value) {
    Record("SetMetadata", {category, key, value});
}

void LocalAds::Initialize(std::string gameId, bool testMode, Callback<ServiceResult> done) {
    Answer("Initialize", {gameId, testMode}, done);
}

void LocalAds::Load(std::string placement, Callback<ServiceResult> done) {
    Answer("Load", {placement}, [=, this](const ServiceResult& result) {
        if (result.Succeeded()) loaded.insert(placement);
        done(result);
    });
}

void LocalAds::Show(std::string placement, AdListener listener) {
    if (!loaded.erase(placement)) {
        Record("Show", {placement});
        ServiceResult notLoaded = ServiceResult::Failed(placement + " is not loaded");
        if (placement.find("Rewarded") != placement.npos)
            listener.ended(AdEnding::Unavailable, notLoaded);
        else
            Later([=] { listener.ended(AdEnding::Failed, notLoaded); });
        return;
    }
    Answer("Show", {placement}, [=, this](const ServiceResult& result) {
        if (result.kind == ServiceResult::Kind::Failed) {
            listener.ended(AdEnding::Failed, result);
            return;
        }
        listener.started();
        if (playerClicks) listener.clicked();
        listener.ended(result.IsCancelled() ? AdEnding::Skipped : ending, result);
    });
}
