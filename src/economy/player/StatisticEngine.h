#pragma once

#include <memory>

#include "core/engine/AbstractEngine.h"
#include "core/records/save/PlayerSaves.h"
#include "economy/rewards/Reward.h"

// Numbers about what the player did, by name in any case of letters, and how long the player was away. They
// are part of the save.
class StatisticEngine : public AbstractEngine<StatisticEngine> {
public:
    CLASS(StatisticEngine, PlainEngine)

    std::shared_ptr<StatisticSave> GetStatistic(const std::string& key) const;  // made when there is none
    double GetStatisticValue(const std::string& key) const;
    void SetStatisticValue(const std::string& key, double value);  // raises no event
    void AddStatisticValue(const std::string& key, double value);  // only what is above 0 counts
    void RemoveStatisticValue(const std::string& key);  // only when it is written exactly like this
    const Table<StatisticSave>& GetAllStatistic() const;
    Event<StatisticSave&, double> OnStatisticChanged;  // and what was added
    Event<StatisticSave&> OnStatisticRemoved;

    // ---- Sessions. One begins with each start, also after a pause.

    double OfflineTime() const;   // seconds between the former session and this one
    bool IsFirstSession = false;  // of this player
    int DayElapsed = 0;           // whole days since the player was last here, when that was on another day
    bool IsDailyLogin() const { return DayElapsed > 0; }
    RewardList DailyLoginRewards;         // given on each new day
    Event<int, RewardList> OnDailyLogin;  // the days, and what was given

    // The session's own statistics: ticks of the game's clock.
    static constexpr const char* INITIAL_TIME = "InitialTime";         // of the very first start
    static constexpr const char* START_TIME = "StartTime";             // of the latest one
    static constexpr const char* LAST_ACTIVE_TIME = "LastActiveTime";  // now, while the game runs
    static constexpr const char* OFFLINE_TIME = "OfflineTime";         // between the former and this start

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    void Begin() override;
    void UpdateEngine() override;

private:
    void BeginDay(TimeSpan away);

    std::shared_ptr<StatisticSave> lastActive;
};

namespace G {
StatisticEngine& Statistic();
}
