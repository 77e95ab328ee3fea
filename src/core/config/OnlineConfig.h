#pragma once

#include "core/records/db/ConfigRows.h"

// What the game's database says about its online features.
class OnlineConfig {
public:
    explicit OnlineConfig(const OnlineConfigDB& db);

    double AdsMaxVivuzivRequired() const { return db.AdsMaxVivuzivRequired; }
    int AdsNumOfChapterCompletedRequired() const { return db.AdsNumOfChapterCompletedRequired; }
    bool AffinityEnabled() const { return db.AffinityEnabled; }  // options bring icons
    const std::string& TapfiliateURL() const { return db.TapfiliateURL; }

private:
    OnlineConfigDB db;
};

namespace G {
const ::OnlineConfig* OnlineConfig();  // null until the player is there
void SetOnlineConfig(::OnlineConfig config);
}  // namespace G
