#pragma once

#include "core/engine/AbstractEngine.h"
#include "economy/missions/PlayerMission.h"

// The player's missions. Those of the daily login form a chain, of which one is open at a time.
class PlayerMissionManager : public AbstractEngine<PlayerMissionManager> {
public:
    CLASS(PlayerMissionManager, PlainEngine)

    std::vector<std::unique_ptr<::PlayerMission>> ListPlayerMission;  // in the order of the database

    std::vector<::PlayerMission*> GetPlayerMissionByType(PlayerMissionType type) const;
    // The chain, after its next mission has been started if it was time, or all of them anew.
    std::vector<::PlayerMission*> GetDailyLoginMission();
    void ResetMissions(const std::vector<::PlayerMission*>& missions);

    Event<::PlayerMission&> EventOnMissionStart, EventOnMissionCompleted, EventOnMissionEnd,
        EventOnMissionRewardClaimed;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    double UpdateInterval() const override { return 1; }
    void UpdateEngine() override;

private:
    // False when a day was missed, and all begin anew.
    bool StartNextMission(const std::vector<::PlayerMission*>& chain);
};

namespace G {
PlayerMissionManager& PlayerMission();
}
