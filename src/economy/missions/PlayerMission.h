#pragma once

#include "core/util/Timer.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

// Something to do for rewards within a time, such as coming back on the third day.
class PlayerMission : public RefTarget {
public:
    explicit PlayerMission(std::shared_ptr<const PlayerMissionDB> row);

    int Id() const { return row->Id; }
    const std::string& Name() const { return row->Name; }
    PlayerMissionType Type() const;
    bool IsEnable() const { return row->IsEnable; }
    const std::string& Description() const { return row->Description; }
    double DurationInSecond() const { return row->DurationInSecond; }
    bool Started() const { return save->Started; }
    bool Completed() const { return save->Completed; }
    bool Failed() const { return save->Failed; }
    bool RewardClaimed() const { return save->RewardClaimed; }
    double TotalClaimed() const { return save->TotalRewardClaimed; }
    int64_t TimeStartTicks() const { return save->TimeStart; }
    int64_t TimeEndTicks() const;
    int64_t TimeCompletedTicks() const { return save->TimeCompleted; }
    Timer TimerMission() const;  // not set until it has been started
    PlayerMissionSave& Save() const { return *save; }

    bool Start();  // its time runs from now on. False when it does already
    void Update();
    void Complete();
    void Fail();
    void ClaimReward();
    void Reset();
    void Stop() { Reset(); }

    RewardList listReward;

private:
    std::shared_ptr<const PlayerMissionDB> row;
    std::shared_ptr<PlayerMissionSave> save;
};
