/*
 * Teaches the player during a level. CheckTutorial looks at the drones and begins the lessons that
 * fit, or starts routines that wait until the player seems stuck. Begin decides whether a lesson
 * may start, and Teach walks through its steps: it finds the target, shows the words while the
 * game is paused, and then carries out what the press stands for. The steps share the thing that
 * was chosen last, so a step about a drone's colour needs an earlier one that chose a thing.
 */
#include "hidden_object/level/LevelLessons.h"

#include <algorithm>
#include <utility>

#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/FindHandler.h"
#include "platform/ui/Input.h"

using enum TutorialType;
using namespace TutorialStepNames;

// What a step shows. With a layer it is pressed, and does what it always does; without one an arrow points
// there. The things are those that the belt lists.
enum class Target {
    Nothing,
    FirstIcon,
    LastIcon,
    FirstThing,
    LastThing,
    ShownThing,  // the last one, only to be looked at
    Torch,
    FirstDrone,
    DroneOfItsColor,
    BrightBolt,  // from the drone of its colour
    DullBolt,    // from another one
    Warehouse,
};

struct LessonStep {
    TutorialType type;
    TutorialDialoguePosition text;
    TutorialBackgroundLayerType layer;
    Target target = Target::Nothing;
    Seconds delay{};
};

static const LessonStep introduction[] = {
    {Tutorial_HO_Introduction_2, Middle, NoLayer, Target::FirstIcon, 1_s},
    {Tutorial_HO_Introduction_3, Bottom, LayerHighlight, Target::FirstThing},
};
static const LessonStep torch[] = {
    {Tutorial_HO_Introduction_4, Top, LayerCutout, Target::Torch},
    {Tutorial_HO_Introduction_5, Bottom, LayerHighlight, Target::FirstThing},
    {Tutorial_HO_Introduction_6, Middle, LayerOpacity, Target::Nothing, 0.5_s},
};
// The warehouse step has to stay last, because TeachShelfWhenStuck shows it on its own.
static const LessonStep firstDrone[] = {
    {Tutorial_HO_Drone_1_1, Middle, NoLayer, Target::FirstDrone},
    {Tutorial_HO_Drone_1_2, Bottom, LayerHighlight, Target::FirstThing},
    {Tutorial_HO_Drone_1_2_1, Top, LayerCutout, Target::FirstDrone},
    {Tutorial_HO_Drone_1_3, Bottom, LayerHighlight, Target::FirstThing},
    {Tutorial_HO_Drone_1_3_1, Top, LayerCutout, Target::FirstDrone},
    {Tutorial_HO_Drone_1_4, Top, LayerCutout, Target::Warehouse, 0.5_s},
};
static const LessonStep firstDroneUnloaded[] = {
    {Tutorial_HO_Drone_1_5, Middle, NoLayer},
    {Tutorial_HO_Drone_1_6, Middle, NoLayer},
    {Tutorial_HO_Drone_1_7, Middle, NoLayer},
};
static const LessonStep dronesAlone[] = {
    {Tutorial_HO_Drone_1_8, Middle, NoLayer, Target::FirstDrone, 0.5_s},
};
static const LessonStep secondDrone[] = {
    {Tutorial_HO_Drone_2_1, Middle, NoLayer, Target::LastIcon, 0.5_s},
    {Tutorial_HO_Drone_2_2, Bottom, LayerHighlight, Target::LastThing},
    {Tutorial_HO_Drone_2_3, Top, LayerCutout, Target::DroneOfItsColor},
    {Tutorial_HO_Drone_2_4, Top, LayerCutout, Target::Warehouse, 1_s},
};
static const LessonStep secondDroneUnloaded[] = {
    {Tutorial_HO_Drone_2_5, Middle, NoLayer, Target::Nothing, 1_s},
};
// The first step chooses the thing that both bolts are drawn to, so it must come before them.
static const LessonStep bolts[] = {
    {Tutorial_HO_Drone_3_1, Top, LayerHighlight, Target::ShownThing},
    {Tutorial_HO_Drone_3_2, Bottom, NoLayer, Target::BrightBolt},
    {Tutorial_HO_Drone_3_3, Bottom, NoLayer, Target::DullBolt},
    {Tutorial_HO_Drone_3_4, Middle, NoLayer},
};

GameHiddenObject& LevelLessons::Level() {
    return static_cast<GameHiddenObject&>(*this);
}

bool LevelLessons::IsAvailable(TutorialType type) {
    return G::Tutorial().CheckTutorialIsAvailable(type);
}

// ---- Which lesson is due

void LevelLessons::CheckTutorial() {
    CheckTutorialHint();
    const auto& drones = Level().droneList;
    // The lessons follow the number of unlocked drones: with none the introduction, with one or
    // more the first drone, and from two on also the matching of colours. Under automation there
    // is nothing to press, so a single notice takes the place of the last two.
    auto unlocked = std::ranges::count_if(drones, [](const Ref<Drone>& drone) { return !drone->isLocked; });
    if (unlocked == 0) Begin(introduction);
    if (HOScriptableData::myInstance()->droneAutomation) {
        if (unlocked > 0) Begin(dronesAlone);
    } else {
        if (unlocked > 0) Begin(firstDrone);
        if (unlocked > 1) Level().StartRoutine(TeachBirdsWhenStuck());
        // One new thing at a time.
        bool isKnown = !IsAvailable(Tutorial_HO_Drone_1_4) && !IsAvailable(Tutorial_HO_Drone_2_3);
        // The bolts wait until neither the warehouse step nor the one about the drone of its
        // colour is still open.
        if (unlocked > 1 && isKnown) Begin(bolts);
    }
    Level().StartRoutine(ShowNotices());
    CheckTutorialBoosterButton();
    Level().StartRoutine(TeachTorchWhenStuck());
}

// Ends when nothing was found for so many seconds.
Routine LevelLessons::UntilStuck(int patience) {
    double foundAt = Level().foundAt;
    // A second counts only while the game is not paused. A find sets the count back, and the
    // second in which it was noticed is the first of the new count: with a patience of 5, a find
    // seen after the third wait leaves four more.
    for (int idle = 0; idle < patience; idle += !Level().isPaused) {
        co_await Wait(1_s);
        if (std::exchange(foundAt, Level().foundAt) != Level().foundAt) idle = 0;
    }
}

// Whoever finds things without it need not hear of it, nor who waits for a bird.
Routine LevelLessons::TeachTorchWhenStuck() {
    // What waits for a drone is looked at only after 15 quiet seconds. If something does, another
    // 15 quiet seconds must pass before the next look.
    do co_await UntilStuck(15);
    while (!HiddenObject::currentSelectedHiddenObjects().empty());
    Begin(torch);
}

// The level's first page has told this and the next one. Whoever has used a bird by the time that something
// has waited for one knows.
Routine LevelLessons::TeachBirdsWhenStuck() {
    const auto& waiting = HiddenObject::currentSelectedHiddenObjects();
    // Two checks in a row, a second apart, must find something waiting; an empty one starts the
    // count again. The loop therefore ends right after a check that found something, and the list
    // has a front.
    for (int seconds = 0; seconds < 2; seconds = waiting.empty() ? 0 : seconds + 1) co_await Wait(1_s);
    if (!Level().currentlySelectedDrone) {
        // The first two steps choose a thing from the belt themselves. Where they are left out,
        // this is the one whose colour the drone step goes by.
        thing = waiting.front();
        co_return Begin(secondDrone);
    }
    for (const LessonStep& step : secondDrone) G::Tutorial().SkipTutorial(step.type);
}

Routine LevelLessons::TeachShelfWhenStuck() {
    // Loading a drone may be followed by more finds, so this waits for 5 quiet seconds and then
    // shows only the warehouse step, if the warehouse is still hinting.
    co_await UntilStuck(5);
    if (Warehouse::myInstance()->hintingObject->IsActive()) Begin(std::span(firstDrone).last(1));
}

// In veiled levels there is nothing on the belt that one could show. Who has won needs no help with the rest.
bool LevelLessons::MayTeach() {
    // Asked before a lesson and again before each of its steps, so a lesson breaks off when the
    // level is won or ends in between.
    const TutorialManager& tutorial = G::Tutorial();
    return tutorial.isTutorialEnabled() && !tutorial.isTutorialRunning() && Level().isStarted &&
           !Level().isPaused && !Level().conditionChecker->IsWon() &&
           !HOScriptableData::myInstance()->IsVeiled();
}

// Authors may leave out how it begins.
void LevelLessons::Begin(std::span<const LessonStep> lesson) {
    // The first step that exists and is enabled decides for the whole lesson. If Drone_1_1 is
    // disabled, Drone_1_2 is asked instead; if that one is not available, nothing is shown, even
    // when later steps would be.
    auto first = std::ranges::find_if(lesson, [](const LessonStep& step) {
        const Tutorial* tutorial = G::Tutorial().GetTutorial(step.type);
        return tutorial && tutorial->IsEnabled();
    });
    if (MayTeach() && first != lesson.end() && IsAvailable(first->type)) Level().StartRoutine(Teach(lesson));
}

void LevelLessons::ShowTutorial_HO_Drone_1_4() {
    if (IsAvailable(Tutorial_HO_Drone_1_4)) Level().StartRoutine(TeachShelfWhenStuck());
}
void LevelLessons::ShowTutorial_HO_Drone_1_5() {
    Begin(firstDroneUnloaded);
}
void LevelLessons::ShowTutorial_HO_Drone_2_5() {
    Begin(secondDroneUnloaded);
}

// ---- Step by step

Routine LevelLessons::Teach(std::span<const LessonStep> lesson) {
    for (const LessonStep& step : lesson) {
        if (!MayTeach()) co_return;
        if (!IsAvailable(step.type)) continue;
        SceneObject* target = FindTarget(step);
        // Without its target a step makes no sense, and neither do those that build on it, so the
        // lesson ends here, for example when the belt is empty.
        if (!target && step.target != Target::Nothing) co_return;

        auto data = std::make_shared<TutorialData>(step.type, step.text, step.layer, target);
        data->timeDelay = step.delay;
        // The thing in the bolt lesson is only to be looked at; a press must not select it.
        data->IsEnableHitButton = step.target != Target::ShownThing;
        if (target && step.layer == NoLayer) data->ListArrow = {target};
        // In the tables this layer goes only with steps that show a thing, so FindTarget has just
        // set it. A new step with this layer must do the same.
        if (step.layer == LayerHighlight) {
            Level().OnEventHintUsed();  // the player may have zoomed past it
            if (thing->isHinting) data->AddHighLightObject(thing->highlightObject());
        }
        co_await Show(data);
        Act(step);
    }
    ConveyorBelt::myInstance()->ResetTimer();  // who listens loses nothing
}

Routine LevelLessons::Show(std::shared_ptr<TutorialData> step) {
    Level().PauseGame();
    G::Popup()->ShowTutorialWithData(step);
    Ref<HiddenObject> found;
    while (G::Tutorial().isTutorialRunning()) {
        co_await NextFrame();
        // With a layer the overlay deals with the press itself; touches are read here only when
        // the picture lies open.
        if (step->BackgroundLayerType != NoLayer) continue;
        // The first thing touched is kept, even if the popup needs more frames to close.
        if (!found) found = FindTouched();
        if (found || IsArrowFollowed(*step)) G::Popup()->popupTutorial->ClosePopup();
    }
    // The level may have ended behind the popup, and must not be set going again.
    if (!Level().isStarted) co_return;
    Level().ContinueGame();
    // Selected only once the game runs again, and only if the belt asks for it.
    if (found && found->isOnBelt) found->SelectObject();
}

// Without a layer the picture lies open behind the words, and what is found there counts.
HiddenObject* LevelLessons::FindTouched() {
    for (const Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began) return HiddenObject::FindPressed(touch.position);
    return nullptr;
}

// Whoever taps what an arrow points at has understood, and need not wait. It may be a part of a button.
bool LevelLessons::IsArrowFollowed(const TutorialData& step) {
    for (const Touch& touch : Input::Touches())
        for (const StructArrow& arrow : step.ListArrow) {
            // The whole button counts, not just the part under the arrow. Without a button the
            // arrow's own target is tested.
            SceneObject* button = FindHandler<PointerClickHandler>(arrow.rectTransform);
            const SceneObject* target = button ? button : arrow.rectTransform.Get();
            if (touch.phase == TouchPhase::Began && target &&
                ScreenPoint::IsInside(target, touch.position, Canvas::EventCameraOf(target)))
                return true;
        }
    return false;
}

// ---- What the steps point at

Drone* LevelLessons::FindDrone(bool ofItsColor) {
    // The first unlocked drone whose colour matches the thing, or with false the first whose
    // colour differs. For a cyan thing and unlocked drones in cyan and yellow, true gives cyan and
    // false yellow. Null before a thing was chosen or when no drone fits.
    for (Drone* drone : Level().droneList)
        if (thing && !drone->isLocked && (drone->colorType == thing->colorType) == ofItsColor) return drone;
    return nullptr;
}

bool LevelLessons::ChooseThing(bool isFirst) {
    // An empty belt leaves the thing of the former step in place.
    const auto& items = ConveyorBelt::myInstance()->conveyorbeltItems;
    if (items.empty()) return false;
    thing = (isFirst ? items.front() : items.back())->hiddenObject;
    return true;
}

SceneObject* LevelLessons::ShowBolt(bool isBright) {
    Drone* drone = FindDrone(isBright);
    if (!drone) return nullptr;
    // Finding this target already draws the bolt, so that it is there when the words appear. Act
    // takes it away after the step.
    drone->CreateLightning(thing->object, isBright);
    return drone->object;
}

bool LevelLessons::IsAnythingLoaded() {
    return std::ranges::any_of(Level().droneList,
                               [](const Ref<Drone>& drone) { return !drone->items.empty(); });
}

SceneObject* LevelLessons::FindTarget(const LessonStep& step) {
    switch (step.target) {
        case Target::Nothing: break;
        case Target::FirstIcon:
        case Target::LastIcon:
            if (ChooseThing(step.target == Target::FirstIcon)) return thing->conveyorBeltItem->object;
            break;
        case Target::FirstThing:
        case Target::LastThing:
        case Target::ShownThing:
            // Only FirstThing takes the front of the belt; LastThing and ShownThing both take the
            // back.
            if (ChooseThing(step.target == Target::FirstThing)) return thing->object;
            break;
        case Target::DroneOfItsColor:
            if (Drone* drone = FindDrone(true)) return drone->object;
            break;
        case Target::BrightBolt: return ShowBolt(true);
        case Target::DullBolt: return ShowBolt(false);
        // The lessons with this target begin only when some drone is unlocked, so the list is not
        // empty.
        case Target::FirstDrone: return Level().droneList[0]->object;
        case Target::Torch: return ConveyorBelt::myInstance()->HintPanelButton->object;
        case Target::Warehouse:
            // With every drone empty there is nothing to unload, and the null ends the lesson.
            if (IsAnythingLoaded()) return Warehouse::myInstance()->object;
            break;
    }
    return nullptr;
}

// The player has pressed it on the overlay.
void LevelLessons::Act(const LessonStep& step) {
    switch (step.target) {
        case Target::FirstThing:
        case Target::LastThing: return thing->SelectObject();
        case Target::Torch: ConveyorBelt::myInstance()->GiveHints(nullptr); return;  // this one is free
        case Target::Warehouse: return Warehouse::myInstance()->OnPointerDown(nullptr);
        // The same search as in FindTarget, so it is the drone that the step has shown.
        case Target::DroneOfItsColor: return FindDrone(true)->Use();
        case Target::BrightBolt: return FindDrone(true)->RemoveLightning(thing->object);
        case Target::DullBolt: return FindDrone(false)->RemoveLightning(thing->object);
        case Target::FirstDrone:
            // The same target serves two kinds of step: under a layer it was pressed and is used,
            // with a mere arrow it was only pointed out.
            if (step.layer != NoLayer) Level().droneList[0]->Use();
            return;
        default: return;
    }
}
