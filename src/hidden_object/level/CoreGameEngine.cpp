/*
 * Drives a level from its enabling to its end. OnEnable hands the module to the loader, InitGame
 * makes it the current one, and StartGame clears the earnings and starts the loop, which gives the
 * registered units a cycle per frame until StopGame ends it. Changes of score and cash go through
 * the multipliers, stop at zero and are then told to the condition checker.
 */
#include "hidden_object/level/CoreGameEngine.h"

#include <algorithm>

#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "hidden_object/level/units/Score.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "platform/base/Time.h"

REGISTER_CLASS(CoreGameEngine)

CoreGameEngine* CoreGameEngine::myInstance() {
    return current;
}

// ---- The life of a level

void CoreGameEngine::OnEnable() {
    if (::CoreEngineLoader* loader = G::CoreEngineLoader()) loader->RegisterGameModule(this);
}

// An empty callback leaves the former one in place. The initial values are read by overrides such
// as that of GameHiddenObject.
void CoreGameEngine::InitGame(Action OnModuleLoadingFinished, const std::optional<InitValues>&) {
    current = this;
    if (OnModuleLoadingFinished) OnLoadingFinished = std::move(OnModuleLoadingFinished);
}

void CoreGameEngine::StartGame() {
    score = cash = 0;
    isPaused = false;
    isStarted = true;
    StartRoutine(GameLoop());
}

void CoreGameEngine::PauseGame() {
    isPaused = true;
    // Cancels a resume under way, so that GameLoop does not lift the new pause at the end of its
    // cycle.
    isResuming = false;
}

void CoreGameEngine::StopGame() {
    PauseGame();
    isStarted = false;
}

void CoreGameEngine::FinishGame() {
    OnLoadingFinished = {};
    G::CoreEngineLoader()->UnloadGameEngine();
}

void CoreGameEngine::ResetGame() {
    G::CoreEngineLoader()->ResetCurrentGameModule();
}

Routine CoreGameEngine::GameLoop() {
    _lastTime = Time::Now();
    while (isStarted) {
        bool wasPaused = isPaused;
        while (isPaused) co_await NextFrame();
        // After a pause both flags are true for one cycle, otherwise both are false. A PauseGame
        // during that cycle clears isResuming, so the pause then holds.
        isPaused = isResuming = wasPaused;
        co_await UpdateCycle();
        if (std::exchange(isResuming, false)) isPaused = false;  // unless it was paused again meanwhile
        _lastTime = Time::Now();
    }
}

Routine CoreGameEngine::UpdateCycle() {
    // Removals asked for since the last cycle take effect here, before units are started.
    for (const Ref<AbstractCoreUnit>& unit : unregisterCoreUnitList) std::erase(coreUnits, unit);
    unregisterCoreUnitList.clear();
    std::erase(coreUnits, nullptr);
    // The index is tested against the present size, so the walk copes with a list that shrinks
    // under it.
    for (size_t i = coreUnits.size(); i-- > 0;)
        if (i < coreUnits.size() && coreUnits[i]) StartRoutine(coreUnits[i]->UpdateCycle());
    co_await NextFrame();
}

// ---- Units

void CoreGameEngine::RegisterCoreUnit(AbstractCoreUnit* unit) {
    // Takes back a pending removal; otherwise a unit that leaves and returns within a frame would
    // be dropped by the next cycle.
    std::erase(unregisterCoreUnitList, unit);
    if (std::find(coreUnits.begin(), coreUnits.end(), unit) == coreUnits.end()) coreUnits.push_back(unit);
}

void CoreGameEngine::UnregisterCoreUnit(AbstractCoreUnit* unit) {
    if (std::find(coreUnits.begin(), coreUnits.end(), unit) == coreUnits.end()) return;
    if (std::find(unregisterCoreUnitList.begin(), unregisterCoreUnitList.end(), unit) ==
        unregisterCoreUnitList.end())
        unregisterCoreUnitList.push_back(unit);
}

// ---- Earnings

float CoreGameEngine::ScoreFactor() const {
    // The factors multiply: abilities of 1.2 and 1.5 give 1.8, two drones make it 2.7, and an
    // active doubleScore 5.4.
    double factor = 1;
    if (CommanderData* commander = G::CommanderManager().GetSelectedCommander())
        factor = commander->GetAbilityValue("commander_scoreObjectBonus", 1) *
                 commander->GetAbilityValue("commander_scoreMultiplier", 1);
    DroneData* drone = G::DroneManager().GetSelectedDrone();
    if (drone && !HOScriptableData::myInstance()->dronesLocked) {
        int drones = int(drone->GetAbilityValue("drone_droneInUse", 1));
        if (drones == 2) factor *= 1.5;
        if (drones == 3) factor *= 2;
    }
    return float(G::BoosterManager().IsActive(BoosterType::doubleScore) ? factor * 2 : factor);
}

// The total stops at zero, but the display and the caller get the full amount: a penalty of 50 on
// a score of 30 leaves 0 and returns -50.
float CoreGameEngine::AddScore(float amount, SceneObject* origin) {
    if (amount > 0) amount *= ScoreFactor();
    score = std::max(score + amount, 0.0f);
    if (Score* display = Score::myInstance()) {
        display->SetScore(score);
        display->ShowAdded(amount, origin);
    }
    if (auto checker = UIPanelChallengeConditionChecker::myInstance()) checker->SetScore(score);
    return amount;
}

float CoreGameEngine::AddCash(float amount) {
    if (amount > 0 && G::BoosterManager().IsActive(BoosterType::doubleCash)) amount *= 2;
    cash = std::max(cash + amount, 0.0f);
    if (auto checker = UIPanelChallengeConditionChecker::myInstance()) checker->SetCash(cash);
    return amount;
}
