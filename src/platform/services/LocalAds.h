#pragma once

#include <set>

#include "platform/services/AdsService.h"
#include "platform/services/FakeService.h"

// Ads that are always there and last no time. A scripted failure of "Show" is a failed showing; a cancelled
// one is a skipped ad.
class LocalAds : public AdsService, public FakeService {
public:
    AdEnding ending = AdEnding::Completed;  // of showings that succeed

    void SetMetadata(std::string category, std::string key, std::string value) override;
    void Initialize(std::string gameId, bool testMode, Callback<ServiceResult> done) override;
    void Load(std::string placement, Callback<ServiceResult> done) override;
    void Show(std::string placement, Callback<AdEnding, ServiceResult> ended) override;

private:
    std::set<std::string> loaded;
};
