/*
 * Runs a level from its challenge to its end: a countdown, a clock that runs down against a time
 * limit or up without one, penalties for wrong taps, and the way back after a failure. UpdateCycle
 * gathers elapsed time in _gameTimer and StepClock takes it off second by second. Changes to the
 * clock go through SetClock, which keeps timeRemaining, text and colour together. StartGame has to
 * come first, as it sets the challenge, the time mode and the condition checker that the rest
 * reads.
 */
#include <algorithm>

#include "accounts/TrackingManager.h"
#include "audio/SoundManager.h"
#include "backend/AssetBundleManager.h"
#include "core/records/db/LadderRows.h"
#include "core/util/TimeUtil.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/PanelLoadingDynamicContent.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ComboBar.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Score.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Application.h"
#include "platform/base/Time.h"
#include "platform/tween/Tween.h"

// ---- It starts

void GameHiddenObject::StartGame() {
    ::CoreEngineLoader& loader = *G::CoreEngineLoader();
    challenge = loader.currentChallengeDB;
    isDroneChallengeMode = !challenge->getChallengeCondition(ConditionType::DronesLocked);
    _isTimeAttackMode = challenge->TimeLimitSeconds > 0;
    conditionChecker->Init(challenge, this, loader.initVals);
    if (particleFlame) particleFlame->SetActive(false);
    if (_gameHiddenObject) LoadGame();

    TrackOnce("funnel__05", "_started");
    Super::StartGame();
}

Routine GameHiddenObject::GameLoop() {
    readyText->object->SetActive(true);
    readyText->SetText("READY");
    co_await WaitReal(0.5_s);
    // Adds the bonus one second at a time, so that the clock is seen to rise. A fraction counts as
    // a whole second: 2.5 runs through 2.5, 1.5 and 0.5 and gives three. A clock below one second
    // gets none.
    for (float extra = HOScriptableData::myInstance()->commanderExtraTime; extra > 0 && timeRemaining >= 1;
         --extra) {
        SetClock(timeRemaining + 1);
        co_await WaitReal(0.05_s);
    }
    readyText->SetText("GO");
    co_await WaitReal(0.5_s);
    readyText->object->SetActive(false);
    while (isPaused && isStarted) co_await NextFrame();
    if (!isStarted) co_return;  // the player has left

    ConveyorBelt::myInstance()->ResetTimer();
    _gameTimer = 0;
    HOScriptableData::myInstance()->IsStealthMode() ? HideObjects()
                                                    : ConveyorBelt::myInstance()->PopulateBelt();
    CheckTutorial();
    co_await Super::GameLoop();
}

// ---- The clock

Routine GameHiddenObject::UpdateCycle() {
    co_await Super::UpdateCycle();
    if (!isStarted || isPaused) co_return;

    _gameTimer += Time::Now() - _lastTime;
    conditionChecker->CheckConditions();
    // isPaused is read again because CheckConditions has run since the first look, and a pause
    // that began there must hold the clock.
    if (_gameTimer > 1 && !isPaused) StepClock();
}

void GameHiddenObject::StepClock() {
    // Takes off one second and keeps the rest, so that no time is lost: 1.2 leaves 0.2. After a
    // frame of 3.5 seconds 2.5 remain, and the next frames catch up one second each.
    _gameTimer -= 1;
    SetClock(timeRemaining + (_isTimeAttackMode ? -1 : 1));
    if (!_isTimeAttackMode || timeRemaining > 0) return;

    // A penalty can have pushed the time below zero, so it is set to exactly 0 before the
    // conditions are judged. Only a result of 1 ends the level here, as a success.
    SetClock(0);
    if (conditionChecker->CheckConditions() != 1) return;
    GameOver();
    conditionChecker->ShowFinalSuccess();
}

void GameHiddenObject::SetClock(int seconds) {
    timeRemaining = seconds;
    textTimer->SetText(TimeUtil::GetTimerStampMMSS(std::max(seconds, 0)));
    bool isLate = _isTimeAttackMode && seconds <= 10;
    textTimer->color = isLate ? Color{1, 0.52f, 0.45f} : Color::White;
    // Finishes the last beat at once, so that the next starts from the normal size and beats do
    // not add up when SetClock is called again within 0.4 seconds.
    clockBeat.Complete();
    if (!isLate) return;
    clockBeat = PunchScale(textTimer->object, {0.15f, 0.15f, 0}, 0.4_s, 2).SetRealTime();
    if (seconds > 0) G::Sound()->PlaySFX("SFX/tick");
}

// ---- Taps beside all things

void GameHiddenObject::OnPointerDown(PointerEvent event) {
    // Lifted fingers are cleared here and not on release, so the list may hold old presses until
    // the next touch.
    std::erase_if(presses, [](const PointerEvent& press) { return !press->isHeld; });
    presses.push_back(event);
}

// A finger that rests while the other one zooms is no tap either, when it is lifted last.
void GameHiddenObject::OnScaleStarted() {
    IsScaling = true;
    for (const PointerEvent& press : presses) press->canClick = false;
}

void GameHiddenObject::OnPointerUp(PointerEvent event) {
    if (event && IsWrongTap(*event)) AddClickPanelty(*event);
}

// A tap on the belt or the clock comes here as well.
bool GameHiddenObject::IsWrongTap(const PointerPress& press) const {
    if (press.isDrag || !press.canClick || IsDragging || IsScaling) return false;
    // _numberObjectSelected counts what can still be found: ReturnThings raises it for what it
    // brings back. Below one, a tap costs nothing.
    if (isPaused || _numberObjectSelected < 1) return false;
    return press.object && press.object->IsChildOf(containerHiddenObjects);
}

void GameHiddenObject::AddClickPanelty(const PointerPress& press) {
    SceneObject* mark = CreateWrongFeedback(getCanvasCoordinateFromPointerEventData(press));
    ComboBar::myInstance()->AddPenalty(mark, -50);
    StartRoutine(RemoveMarkLater(mark));
    conditionChecker->AddMistake(1);
    // May go below zero: 3 becomes -2. The text then shows zero, while timeRemaining keeps the
    // negative value.
    SetClock(timeRemaining - 5);
}

void GameHiddenObject::OnEventHintUsed() {
    if (containerHiddenObjects->LocalScale() == Vector3(1, 1, 1)) return;
    ScaleTo(containerHiddenObjects, 1, 0.5_s).SetRealTime();
    MoveLocalTo(containerHiddenObjects, startPosition, 0.25_s).SetRealTime();
}

// ---- After a failure

void GameHiddenObject::ContinueAfterFail(bool addSeconds) {
    // Added seconds come on top of what is left: 4 becomes 14, and -2 becomes 10. Otherwise the
    // clock is only raised to ten: 4 becomes 10, and 25 stays.
    SetClock(addSeconds ? std::max(timeRemaining, 0) + 10 : std::max(timeRemaining, 10));
    // Seconds alone would not help where too little is left to find.
    int missing = conditionChecker->MissingThings() - _numberObjectSelected;
    // If 8 are missing and 5 can still be found, 3 are needed, yet 5 are asked for, the least that
    // is requested. Without added seconds things come back even if none are missing.
    bool needsThings = !addSeconds || missing > 0;
    if (needsThings && ReturnThings(std::max(missing, 5)) > 0 &&
        !HOScriptableData::myInstance()->IsStealthMode())
        ConveyorBelt::myInstance()->PopulateBelt();
    conditionChecker->decisionMade = false;
    ContinueGame();
}

int GameHiddenObject::ReturnThings(int atMost) {
    int returned = 0;
    // Walks a copy, because ReturnThing erases from _removedObjects. The copy may still hold a
    // thing that came back as the partner of an earlier one; std::erase then removes nothing and
    // it is skipped. A pair counts once, so a limit of five can bring back ten things.
    for (HiddenObject* thing : Things(_removedObjects)) {
        if (returned == atMost) break;
        if (!thing || !CanReturn(*thing) || !std::erase(_removedObjects, thing)) continue;
        ReturnThing(*thing);
        if (thing->_memoryPair) ReturnThing(*thing->_memoryPair);
        ++returned;
    }
    _numberObjectSelected += returned;
    ReduceRemaining(-returned);
    return returned;
}

void GameHiddenObject::ReturnThing(HiddenObject& thing) {
    // Finds nothing for the thing that ReturnThings has just erased, but is needed for its
    // partner.
    std::erase(_removedObjects, &thing);
    thing.Init();
    thing._memoryPair ? AddGameHiddenObjectToMemoryPool(&thing) : AddGameHiddenObjectToPool(&thing);
    // HideObjects runs once, after the countdown, so a thing that comes back later has to be
    // hidden here.
    if (HOScriptableData::myInstance()->IsStealthMode()) HideObject(thing);
}

// Others are still on their way: on the belt, waiting for a drone, or carried.
bool GameHiddenObject::CanReturn(const HiddenObject& thing) const {
    if (thing.isOnBelt || thing.isSelected || thing.isAnimating) return false;
    auto carries = [&](const auto& unit) {
        return std::find(unit.items.begin(), unit.items.end(), thing.conveyorBeltItem) != unit.items.end();
    };
    return !carries(*Warehouse::myInstance()) &&
           std::none_of(droneList.begin(), droneList.end(), [&](auto& drone) { return carries(*drone); });
}

// ---- The player is away

void GameHiddenObject::OnApplicationPause(bool paused) {
    // isAway marks a pause that began here. A level that was paused before stays so on return, and
    // std::exchange clears the mark so that it resumes only once.
    if (paused && isStarted && !isPaused) {
        isAway = true;
        PauseGame();
    } else if (!paused && std::exchange(isAway, false)) {
        ContinueGame();
    }
}

// ---- It ends

void GameHiddenObject::GameOver() {
    Super::GameOver();
    EndTutorials();
    Time::SetScale(1);
    std::erase(G::BoosterManager().activeBoosters, BoosterType::hintSuperGoggle);
    CDebug::Log("Game Over");
    G::AssetBundle()->UnloadDependency(IDGameHiddenObject);
    TrackOnce("funnel__06", "_ended");
}

void GameHiddenObject::UI_ButtonSuccessPressed() {
    GameOver();
    conditionChecker->ShowFinalSuccess();
}

// Giving up costs a life, as losing does. What is won stays so.
void GameHiddenObject::UI_ButtonExitPressed() {
    if (!isStarted || G::Tutorial().isTutorialRunning()) return;
    GameOver();
    if (!G::CoreEngineLoader()->isWon) conditionChecker->FailedPanel->TakeLife();
    G::CoreEngineLoader()->UnloadGameEngine();
}

// The same as the button that leaves the panel on the screen. It does nothing while the level runs: pressed
// by mistake it would cost a life.
void GameHiddenObject::OnBackKey() {
    Button& exit = *conditionChecker->FailedPanel->ExitButton;
    if (exit.object->IsActive()) return exit.OnPointerClick(nullptr);
    PanelLoadingDynamicContent* panel = PanelLoadingDynamicContent::myInstance();
    if (panel && panel->object->IsActive()) panel->CancelButton->OnPointerClick(nullptr);
}

void GameHiddenObject::UI_ButtonExpandPressed() {
    bool& fullScreen = Application::GetSettings().fullScreen;
    fullScreen = !fullScreen;
}

// Each player is counted once.
void GameHiddenObject::TrackOnce(const std::string& step, const std::string& what) const {
    // Chapter 2, level 7 gives "funnel__05_c2_lv7_started" at the start, so each level has steps
    // of its own.
    G::Tracking()->DoTrackOnce(step + "_c" + std::to_string(challenge->ChapterId) + "_lv" +
                               std::to_string(challenge->Level) + what);
}
