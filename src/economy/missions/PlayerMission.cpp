/*
 * Keeps the state of one mission in its save record, while name, duration and rewards come from
 * the database row. Start, Complete, Fail and ClaimReward set flags and times there and then raise
 * the manager's events.
 */
#include "economy/missions/PlayerMission.h"

#include "core/engine/CDebug.h"
#include "economy/missions/PlayerMissionManager.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/popups/UIPopupManager.h"

// Members are initialised in the order of their declaration: the rewards read itsRow before it is
// moved from, and the save is looked up through row afterwards.
PlayerMission::PlayerMission(std::shared_ptr<const PlayerMissionDB> itsRow)
    : listReward(RewardFactory::CreateRewardFromTemplate(itsRow->RewardTemplateID, false)),
      row(std::move(itsRow)),
      save(G::Data().UserData->GetPlayerMissionSave(row->Id)) {}

PlayerMissionType PlayerMission::Type() const {
    return ParseEnum<PlayerMissionType>(row->Type);
}

int64_t PlayerMission::TimeEndTicks() const {
    return DateTime(save->TimeStart).AddSeconds(row->DurationInSecond).ticks;
}

Timer PlayerMission::TimerMission() const {
    return Timer(DateTime(TimeStartTicks()), DateTime(TimeEndTicks()));
}

bool PlayerMission::Start() {
    if (Started()) {
        CDebug::Log("[PlayerMission].Start this mission ", Name(), " already started");
        return false;
    }
    // Clears the flags of an earlier round, so a repeated mission can be completed and claimed
    // again. TotalRewardClaimed survives.
    Reset();
    save->Started = true;
    save->TimeStart = ODateTime::Now().ticks;
    CDebug::Log("[PlayerMission].Start mission", Name());
    G::PlayerMission().EventOnMissionStart(*this);
    return true;
}

void PlayerMission::Update() {
    // Started stays set here, so the event comes again at each Update until a listener or caller
    // changes the state.
    if (Started() && TimerMission().State() == TimerState::Finished)
        G::PlayerMission().EventOnMissionEnd(*this);
}

void PlayerMission::Complete() {
    if (Completed()) return;
    save->Completed = true;
    save->TimeCompleted = ODateTime::Now().ticks;
    G::PlayerMission().EventOnMissionCompleted(*this);
}

void PlayerMission::Fail() {
    if (Failed()) return;
    save->Started = false;
    save->Failed = true;
    save->TimeCompleted = ODateTime::Now().ticks;
    G::PlayerMission().EventOnMissionEnd(*this);
}

void PlayerMission::ClaimReward() {
    if (RewardClaimed()) return;
    // The flags change before rewards and events go out, so a nested call stops at the check
    // above. TimeStart is kept, and the timer of a claimed mission runs on.
    save->Started = false;
    save->RewardClaimed = true;
    ++save->TotalRewardClaimed;
    RewardFactory::FetchRewardFromList(listReward);
    G::PlayerMission().EventOnMissionRewardClaimed(*this);
    G::Popup()->ShowUnlimitedRewardTimer();  // boosters without limit can be among them
}

void PlayerMission::Reset() {
    save->Started = save->Completed = save->Failed = save->RewardClaimed = false;
    save->TimeStart = save->TimeCompleted = ODateTime::Epoch.ticks;
}
