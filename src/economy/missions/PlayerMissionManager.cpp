/*
 * Builds a mission for each database row, updates them all regularly and moves the daily login
 * chain forward on request. GetDailyLoginMission sorts the chain and passes it to
 * StartNextMission, which judges by saved flags and timers and starts at most one mission per
 * pass. Merely asking for the chain can therefore change the saves.
 */
#include "economy/missions/PlayerMissionManager.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "economy/missions/PlayerMissionComparer.h"
#include "economy/player/PlayerManager.h"

REGISTER_CLASS(PlayerMissionManager)

PlayerMissionManager& G::PlayerMission() {
    return PlayerMissionManager::Instance();
}

Engines PlayerMissionManager::Dependencies() {
    return {&G::Player()};
}

void PlayerMissionManager::SetUp() {
    // This list owns the missions, so pointers handed out earlier end here.
    ListPlayerMission.clear();
    for (const auto& row : G::GameDB().DB->PlayerMissions) {
        ListPlayerMission.push_back(std::make_unique<::PlayerMission>(row));
        CDebug::Log("[PlayerMissionManager].CreatePlayerMission ", row->Id, " name ", row->Name,
                    " completed ", ListPlayerMission.back()->Completed());
    }
}

void PlayerMissionManager::UpdateEngine() {
    // Update can raise EventOnMissionEnd in the middle of this loop, so listeners must not add to
    // or clear ListPlayerMission.
    for (const auto& mission : ListPlayerMission) mission->Update();
}

std::vector<PlayerMission*> PlayerMissionManager::GetPlayerMissionByType(PlayerMissionType type) const {
    return ListUtil::FindAll(ListPlayerMission, &::PlayerMission::Type, type);
}

void PlayerMissionManager::ResetMissions(const std::vector<::PlayerMission*>& missions) {
    for (::PlayerMission* mission : missions) mission->Reset();
}

// ---- The daily login

// Each day lasts as long as its mission says, from the moment it began. The next one begins with the first
// look after that. Who misses a whole day begins anew; who has reached the last one repeats it.
std::vector<PlayerMission*> PlayerMissionManager::GetDailyLoginMission() {
    std::vector<::PlayerMission*> chain = GetPlayerMissionByType(PlayerMissionType::DailyLogin);
    PlayerMissionComparer byName;
    byName.sortingBy = PlayerMissionComparer::SortBy::Name;
    std::ranges::stable_sort(chain, [&](auto* a, auto* b) { return byName.Compare(*a, *b) < 0; });

    if (!StartNextMission(chain)) {
        ResetMissions(chain);
        // After the reset no mission is completed or started, so this pass has no previous day and
        // starts the first of the chain.
        StartNextMission(chain);
    }
    return chain;
}

static double SecondsLeft(const PlayerMission& mission) {
    return mission.TimerMission().TimeRemaining().TotalSeconds();
}

static bool IsOver(const PlayerMission& mission) {
    return mission.TimerMission().State() == TimerState::Finished;
}

// Whether the time to begin `next` has passed, and all of its own time after that.
static bool IsMissed(const PlayerMission& next, const PlayerMission& previous) {
    TimeSpan since = previous.TimerMission().TimeElapsed();
    CDebug::Log("[PlayerMissionManager].current mission not started ", next.Name(), " timespan ",
                since.TotalHours());
    // Counted from the start of the previous day. With two days of 86400 seconds each, the next
    // can begin from 86400 on and is missed at 172800.
    return since.TotalSeconds() >= previous.DurationInSecond() + next.DurationInSecond();
}

bool PlayerMissionManager::StartNextMission(const std::vector<::PlayerMission*>& chain) {
    const ::PlayerMission* previous = nullptr;
    for (::PlayerMission* mission : chain) {
        CDebug::Log("[PlayerMissionManager].GetDailyLoginMission check mission ", mission->Name());
        if (mission->Completed()) {
            CDebug::Log("[PlayerMissionManager].current mission ", mission->Name(), " time remaining ",
                        SecondsLeft(*mission));
            // A completed day holds the chain until its own time is up, so the next cannot be
            // opened early.
            if (!IsOver(*mission)) return true;  // claimed for today
            if (mission != chain.back()) {
                previous = mission;
                continue;
            }
            // The last day, completed and over, starts again. Start clears Completed and sets a
            // new time, so the check below finds it running.
            mission->Start();
        }
        if (mission->Started()) {
            CDebug::Log("[PlayerMissionManager].current mission started ", mission->Name(),
                        " time remaining ", SecondsLeft(*mission));
            // A day that was opened but ran out unclaimed also counts as missed, and the chain
            // begins anew.
            return !IsOver(*mission);
        }
        CDebug::Log("[PlayerMissionManager].current mission not started ", mission->Name());
        // The first day has no previous one and so cannot be missed.
        if (previous && IsMissed(*mission, *previous)) return false;
        mission->Start();
        return true;
    }
    // Reached only with an empty chain, since the last mission returns in each case above.
    return true;
}
