// What LevelTutorials says of hints and boosters.

#include <algorithm>

#include "core/records/db/LadderRows.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ButtonBooster.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"

using enum TutorialType;
using namespace TutorialStepNames;

// A plain message in the middle with no layer behind it, which the player can close. The arrow is
// added when there is something to point at.
static std::shared_ptr<TutorialData> Notice(TutorialType type, SceneObject* target = nullptr) {
    auto step = std::make_shared<TutorialData>(type, Middle, NoLayer);
    if (target) step->ListArrow = {target};
    step->IsEnableCloseLayer = true;
    return step;
}

void LevelTutorials::CheckTutorialHint() {
    const ConveyorBelt& belt = *ConveyorBelt::myInstance();
    bool isUsedUp = belt.hintAmount == 0 && belt.HintText->object->IsActive();  // or they are unlimited
    if (isUsedUp && MayShowTutorial())
        Level().StartRoutine(Show(Notice(Tutorial_HO_No_Hint, belt.HintText->object)));
}

static TutorialType NoticeOf(BoosterType type) {
    switch (type) {
        case BoosterType::hintSuperGoggle: return Tutorial_HO_Boost_SuperGoggle;
        case BoosterType::objectProcessingSpeedUp: return Tutorial_HO_Boost_ProcessingSpeed;
        case BoosterType::doubleCash: return Tutorial_HO_Boost_DoubleCash;
        default: return None;
    }
}

// Each comes with one more of what it explains.
Routine LevelTutorials::CheckTutorialBoosterUnlimited() {
    // A copy, since the loop pauses while a notice is shown and the active boosters may change
    // meanwhile.
    std::vector<BoosterType> active = G::BoosterManager().activeBoosters;
    for (BoosterType type : active) {
        // Asked again in each round, because the notice before it took time and the level may have
        // moved on.
        if (!MayShowTutorial()) co_return;
        if (type == BoosterType::objectProcessingSpeedUp && !Level().isDroneChallengeMode) co_return;
        if (!IsAvailable(NoticeOf(type))) continue;
        co_await Show(Notice(NoticeOf(type)));
        Booster& booster = *G::BoosterManager().GetBooster(type);
        booster.SetAmount(booster.amount() + 1);
    }
}

// ---- Boosters that are tried out

struct BoosterTutorial {
    BoosterType type;
    TutorialType about, tryIt, done;
};
static const BoosterTutorial boosterTutorials[] = {
    {BoosterType::timeFreeze, Tutorial_HO_Boost_Time_Freeze, Tutorial_HO_Boost_Time_Freeze_1,
     Tutorial_HO_Boost_Time_Freeze_2},
    {BoosterType::resetConveyorBeltItem, Tutorial_HO_Boost_Reset_Conveyorbelt_Timer,
     Tutorial_HO_Boost_Reset_Conveyorbelt_Timer_1, Tutorial_HO_Boost_Reset_Conveyorbelt_Timer_2},
    {BoosterType::instantProcessing, Tutorial_HO_Boost_Instant_Processing,
     Tutorial_HO_Boost_Instant_Processing_1, Tutorial_HO_Boost_Instant_Processing_2},
};

// The first step, with the button cut out of the layer. It is shared by the lesson in the level
// and by the one that a button shows on request.
static std::shared_ptr<TutorialData> About(const BoosterTutorial& tutorial, const ButtonBooster& booster) {
    auto step = std::make_shared<TutorialData>(tutorial.about, Middle, LayerCutout, booster.object);
    step->IsEnableCloseLayer = step->IsShowCheckbox_ShowThisAgain = true;
    return step;
}

// Shows just the explanation, with no check whether it was seen before, and pauses the game from
// its start to its exit.
void ButtonBooster::ShowTutorial() {
    auto tutorial = std::ranges::find(boosterTutorials, type, &BoosterTutorial::type);
    if (tutorial == std::end(boosterTutorials)) return;
    auto step = About(*tutorial, *this);
    step->CallbackStart = {G::GameHiddenObject(), &GameHiddenObject::PauseGame};
    step->CallbackExit = {G::GameHiddenObject(), &GameHiddenObject::ContinueGame};
    G::Popup()->ShowTutorialWithData(step);
}

void LevelTutorials::CheckTutorialBoosterButton() {
    // Several routines may start here. Each waits a moment and then asks MayShowTutorial, so one
    // that finds a tutorial open gives up.
    for (const Ref<ButtonBooster>& button : Level().BoosterList)
        if (G::BoosterManager().HasBooster(button->type))
            Level().StartRoutine(ShowTutorialBooster(button, true));
}

// The player has as many as before, whenever the tutorial ends.
static void UseForFree(ButtonBooster& button) {
    // The extra one lets a player with none use the booster: 0 becomes 1, and after the use it is
    // set to 0 again. Setting the old amount outright makes it unimportant how many the use took.
    int amount = button.boosterData->amount();
    button.boosterData->SetAmount(amount + 1);
    button.UseBooster();
    button.boosterData->SetAmount(amount);
}

void LevelTutorials::RestartClock() {
    Level().timeRemaining = std::max(Level().challenge->TimeLimitSeconds, 0);
}

// Runs the level at ten times its speed until the belt is at its last stage, which is 0 as the
// stages count down. What takes 30 seconds passes in about 3. A level that ends meanwhile also
// ends the wait, and the speed goes back to 1 either way.
Routine LevelTutorials::AwaitLastStage() {
    RestartClock();  // or it might run out here
    Time::SetScale(10);
    while (Level().isStarted && ConveyorBelt::myInstance()->currentStage > 0) co_await NextFrame();
    Time::SetScale(1);
}

Routine LevelTutorials::FillFirstDrone() {
    Drone& drone = *Level().droneList[0];
    // Fills what is still free: a capacity of 3 with 1 item inside gives two rounds. It stops
    // earlier when ChooseThing finds nothing more. The first drone has to exist, which the caller
    // ensures by asking for the drone mode.
    for (int room = drone.capacity - int(drone.items.size()); room > 0 && ChooseThing(true); --room) {
        thing->SelectObject();
        drone.Use();
        co_await WaitReal(0.1_s);
    }
}

// Leads through one lesson: explain, prepare the level, let the player try, use the booster,
// conclude. With the flag set, a lesson that was displayed once is skipped; without it just a
// completed one is.
Routine LevelTutorials::ShowTutorialBooster(Ref<ButtonBooster> booster,
                                            bool isCheckTutorialAlreadyDisplayed) {
    auto tutorial = std::ranges::find(boosterTutorials, booster->type, &BoosterTutorial::type);
    if (tutorial == std::end(boosterTutorials)) co_return;
    if (tutorial->type == BoosterType::instantProcessing && !Level().isDroneChallengeMode) co_return;
    const Tutorial* about = G::Tutorial().GetTutorial(tutorial->about);
    if (!about || about->Completed() || (isCheckTutorialAlreadyDisplayed && about->isDisplayed())) co_return;

    co_await WaitReal(0.1_s);
    if (!MayShowTutorial()) co_return;  // another tutorial was quicker
    co_await Show(About(*tutorial, *booster));
    // The player may only have wanted to read it again.
    if (!Level().isStarted || !IsAvailable(tutorial->tryIt)) co_return;

    // The level is first brought to where the booster has a visible effect: an item near the end
    // of the belt, or a drone that is full.
    if (tutorial->type == BoosterType::resetConveyorBeltItem) co_await AwaitLastStage();
    if (tutorial->type == BoosterType::instantProcessing) co_await FillFirstDrone();
    co_await WaitUntilLevelRuns();
    auto step = std::make_shared<TutorialData>(tutorial->tryIt, Middle, LayerCutout, booster->object);
    step->IsCutoutOverlayVisible = false;
    step->ListArrow = {booster->object};
    co_await Show(step);

    UseForFree(*booster);
    // The loop below waits just while Frost is active, so a short wait comes first; a Frost not
    // yet switched on would let it pass at once.
    co_await Wait(0.3_s);
    while (ConveyorBelt::myInstance()->Frost->object->IsActive()) co_await NextFrame();
    co_await WaitUntilLevelRuns();
    step = Notice(tutorial->done);
    if (tutorial->type == BoosterType::instantProcessing) step->BackgroundLayerType = LayerOpacity;
    co_await Show(step);
    // The fast run to the last stage and the lesson have used up time, so the player gets the full
    // limit back.
    if (tutorial->type == BoosterType::resetConveyorBeltItem) RestartClock();
    // Gives the next booster its turn. Lessons already displayed are skipped, which brings the
    // chain to an end.
    CheckTutorialBoosterButton();
}
