/*
 * Teaches the player through tables of steps, which one routine plays in order. CheckTutorial
 * offers the tables to Begin, which starts RunTutorial if any step is still unseen. For each step
 * RunTutorial finds the target, lets Show stop the level and wait for the player, and then has Act
 * carry out the press on the real object. The steps share "thing": one step chooses it from the
 * belt, and later ones look for drones by its colour, so their order in a table matters.
 */
#include "hidden_object/level/LevelTutorials.h"

#include <algorithm>

#include "core/util/Helper.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"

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
    DroneOfFirstThing,
    DroneOfItsColor,
    BrightBolt,  // from the drone of its colour
    DullBolt,    // from another one
    Warehouse,
};

struct TutorialStep {
    TutorialType type;
    TutorialDialoguePosition text;
    TutorialBackgroundLayerType layer;
    Target target = Target::Nothing;
    Seconds delay{};
};

// The tables are static because RunTutorial holds only a span of them and refers to their steps
// across its waits, long after Begin has returned.
static const TutorialStep introduction[] = {
    {Tutorial_HO_Introduction_2, Middle, NoLayer, Target::FirstIcon, 1_s},
    {Tutorial_HO_Introduction_3, Bottom, LayerHighlight, Target::FirstThing},
    {Tutorial_HO_Introduction_4, Top, LayerCutout, Target::Torch, 1_s},
    {Tutorial_HO_Introduction_5, Bottom, LayerHighlight, Target::FirstThing},
    {Tutorial_HO_Introduction_6, Middle, LayerOpacity, Target::Nothing, 0.5_s},
};
static const TutorialStep firstDrone[] = {
    {Tutorial_HO_Drone_1_1, Top, NoLayer, Target::DroneOfFirstThing},
    {Tutorial_HO_Drone_1_2, Bottom, LayerHighlight, Target::FirstThing},
    {Tutorial_HO_Drone_1_2_1, Top, LayerCutout, Target::FirstDrone},
    {Tutorial_HO_Drone_1_3, Bottom, LayerHighlight, Target::FirstThing},
    {Tutorial_HO_Drone_1_3_1, Top, LayerCutout, Target::FirstDrone},
    {Tutorial_HO_Drone_1_4, Top, LayerCutout, Target::Warehouse, 0.5_s},
};
static const TutorialStep firstDroneUnloaded[] = {
    {Tutorial_HO_Drone_1_5, Middle, NoLayer},
    {Tutorial_HO_Drone_1_6, Middle, NoLayer},
    {Tutorial_HO_Drone_1_7, Middle, NoLayer},
};
// The drone of the third step is found by the colour of the thing that the second one chose and
// selected. A step put between them that chooses another thing would send the player to the wrong
// drone.
static const TutorialStep secondDrone[] = {
    {Tutorial_HO_Drone_2_1, Top, NoLayer, Target::LastIcon, 0.5_s},
    {Tutorial_HO_Drone_2_2, Bottom, LayerHighlight, Target::LastThing},
    {Tutorial_HO_Drone_2_3, Top, LayerCutout, Target::DroneOfItsColor},
    {Tutorial_HO_Drone_2_4, Top, LayerCutout, Target::Warehouse, 1_s},
};
static const TutorialStep secondDroneUnloaded[] = {
    {Tutorial_HO_Drone_2_5, Middle, NoLayer, Target::Nothing, 1_s},
};
static const TutorialStep bolts[] = {
    {Tutorial_HO_Drone_3_1, Top, LayerHighlight, Target::ShownThing},
    {Tutorial_HO_Drone_3_2, Top, NoLayer, Target::BrightBolt},
    {Tutorial_HO_Drone_3_3, Top, NoLayer, Target::DullBolt},
    {Tutorial_HO_Drone_3_4, Middle, NoLayer},
};

// Holds only because GameHiddenObject derives from this class and no LevelTutorials exists on its
// own; the cast itself checks nothing.
GameHiddenObject& LevelTutorials::Level() {
    return static_cast<GameHiddenObject&>(*this);
}

bool LevelTutorials::IsAvailable(TutorialType type) {
    return G::Tutorial().CheckTutorialIsAvailable(type);
}

// ---- Which tutorial is due

void LevelTutorials::CheckTutorial() {
    CheckTutorialHint();
    const auto& drones = Level().droneList;
    // While one runs, the others wait for the next level.
    if (!Level().DronesLocked())
        Begin(firstDrone);
    else if (IsAvailable(Tutorial_HO_Introduction_2))
        Begin(introduction);
    // The size is tested before drones[1] is read, as a level may have a single drone.
    if (drones.size() > 1 && !drones[1]->isLocked) {
        Begin(secondDrone);
        Begin(bolts);
    }
    Level().StartRoutine(CheckTutorialBoosterUnlimited());
    CheckTutorialBoosterButton();
}

// In stealth mode there is nothing on the belt that one could show.
bool LevelTutorials::MayShowTutorial() {
    const TutorialManager& tutorial = G::Tutorial();
    // A tutorial that is turned down here is not queued; it gets its next chance when
    // CheckTutorial runs again.
    return tutorial.isTutorialEnabled() && !tutorial.isTutorialRunning() && Level().isStarted &&
           !Level().isPaused && !HOScriptableData::myInstance()->IsStealthMode();
}

void LevelTutorials::Begin(std::span<const TutorialStep> steps) {
    // One unseen step is enough to begin; RunTutorial passes over those that were seen.
    if (!MayShowTutorial() || std::ranges::none_of(steps, IsAvailable, &TutorialStep::type)) return;
    Level().OnEventHintUsed();  // the player may have zoomed already
    Level().StartRoutine(RunTutorial(steps));
}

// Their last words come once the shelf is empty, which few players wait for.
void LevelTutorials::EndTutorials() {
    auto skip = [](const TutorialStep& step) { G::Tutorial().SkipTutorial(step.type); };
    // The last step of the first part tells whether the player got as far as the warehouse. If
    // not, the closing words stay available for another level.
    if (G::Tutorial().IsCompleted(Tutorial_HO_Drone_1_4)) std::ranges::for_each(firstDroneUnloaded, skip);
    if (G::Tutorial().IsCompleted(Tutorial_HO_Drone_2_4)) std::ranges::for_each(secondDroneUnloaded, skip);
}

Routine LevelTutorials::ShowTutorial_HO_Drone_1_5() {
    return RunTutorial(firstDroneUnloaded);
}
Routine LevelTutorials::ShowTutorial_HO_Drone_2_5() {
    return RunTutorial(secondDroneUnloaded);
}

// ---- Step by step

Routine LevelTutorials::RunTutorial(std::span<const TutorialStep> steps) {
    for (const TutorialStep& step : steps) {
        co_await WaitUntilLevelRuns();
        if (!IsAvailable(step.type)) continue;
        SceneObject* target = FindTarget(step);
        // A step that needs a target and finds none ends the whole tutorial, since the later steps
        // build on it. Steps with Target::Nothing go on without one.
        if (!target && step.target != Target::Nothing) co_return;

        auto data = std::make_shared<TutorialData>(step.type, step.text, step.layer, target);
        data->timeDelay = step.delay;
        data->IsAutoDialoguePosition = step.target != Target::Torch;
        data->IsEnableHitButton = step.target != Target::ShownThing;
        data->IsEnableCloseLayer = step.target == Target::ShownThing || step.type == Tutorial_HO_Drone_1_3_1;
        if (target && step.layer == NoLayer) data->ListArrow = {target};
        // FindTarget has just chosen the first thing on the belt, so "thing" is set here.
        if (step.type == Tutorial_HO_Introduction_5) {
            data->AddHighLightObject(thing->highlightObject());
            Level().ChangeHighlightColor(thing->highlightObject(), Helper::COLOR_GREY);
        }
        co_await Show(data);
        if (Level().isPaused) co_return;  // it has ended meanwhile
        // Comes after Show, which has let the level go on again, so that the press reaches a
        // running level and not a paused one.
        Act(step);
    }
}

Routine LevelTutorials::Show(std::shared_ptr<TutorialData> step) {
    bool isTimed = step->Type == Tutorial_HO_Introduction_4;  // whoever needs the torch is in a hurry
    if (!isTimed) Level().PauseGame();
    // The tutorial has to count as running as soon as this call returns. Otherwise the loop below
    // would end at once, and the step would be acted on before the player had seen it.
    G::Popup()->ShowTutorialWithData(step);
    while (G::Tutorial().isTutorialRunning()) co_await NextFrame();
    if (!isTimed) FinishTutorial();
}

void LevelTutorials::FinishTutorial() {
    // Continuing a level that ended while the step was shown would set it going again, so it stays
    // paused, and RunTutorial stops on seeing that.
    if (Level().isStarted) Level().ContinueGame();
}

// Until the level runs: using the last torch leads to a tutorial of its own.
Routine LevelTutorials::WaitUntilLevelRuns() {
    while (Level().isPaused || G::Tutorial().isTutorialRunning()) co_await NextFrame();
}

// ---- What the steps point at

Drone* LevelTutorials::FindDrone(bool ofItsColor) {
    // Gives the first drone whose match with the colour of the thing equals ofItsColor. With a red
    // thing and drones in blue, red and green, true gives the second and false the first. Before a
    // thing is chosen none is found, which ends the tutorial.
    for (Drone* drone : Level().droneList)
        if (thing && (drone->colorType == thing->colorType) == ofItsColor) return drone;
    return nullptr;
}

bool LevelTutorials::ChooseThing(bool isFirst) {
    const auto& items = ConveyorBelt::myInstance()->conveyorbeltItems;
    if (items.empty()) return false;
    // Chosen anew at each step that asks for it, so after the first thing was selected the next
    // step takes whatever leads the belt by then. On an empty belt the former choice stays.
    thing = (isFirst ? items.front() : items.back())->hiddenObject;
    return true;
}

SceneObject* LevelTutorials::ShowBolt(bool isBright) {
    Drone* drone = FindDrone(isBright);
    if (!drone) return nullptr;
    // Looking up this target also draws the bolt, so each call needs the RemoveLightning in Act
    // for the same drone and thing.
    drone->CreateLightning(thing->object, isBright);
    return drone->object;
}

SceneObject* LevelTutorials::FindTarget(const TutorialStep& step) {
    switch (step.target) {
        case Target::Nothing: break;
        case Target::FirstIcon:
        case Target::LastIcon:
            if (ChooseThing(step.target == Target::FirstIcon)) return thing->conveyorBeltItem->object;
            break;
        case Target::FirstThing:
        case Target::LastThing:
        case Target::ShownThing:
            if (ChooseThing(step.target == Target::FirstThing)) return thing->object;
            break;
        // Chooses the thing first and then goes on as for DroneOfItsColor, which relies on a thing
        // chosen earlier.
        case Target::DroneOfFirstThing:
            if (!ChooseThing(true)) break;
            [[fallthrough]];
        case Target::DroneOfItsColor:
            if (Drone* drone = FindDrone(true)) return drone->object;
            break;
        case Target::BrightBolt: return ChooseThing(false) ? ShowBolt(true) : nullptr;
        // Keeps the thing that BrightBolt chose, so that both bolts belong to the same one and
        // only the drone differs.
        case Target::DullBolt: return ShowBolt(false);
        // Needs at least one drone in the list. Only the table firstDrone uses it, and that begins
        // only when drones are not locked.
        case Target::FirstDrone: return Level().droneList[0]->object;
        case Target::Torch: return ConveyorBelt::myInstance()->HintPanelButton->object;
        case Target::Warehouse: return Warehouse::myInstance()->object;
    }
    return nullptr;
}

// The player has pressed it on the overlay.
void LevelTutorials::Act(const TutorialStep& step) {
    // Targets that are only pointed at fall to the default, while the two bolts are cleared away
    // instead of pressed. A new target that is to be pressed needs a case here as well as in
    // FindTarget.
    switch (step.target) {
        case Target::FirstThing:
        case Target::LastThing: return thing->SelectObject();
        case Target::Torch: ConveyorBelt::myInstance()->UseHint(nullptr); return;
        case Target::Warehouse: return Warehouse::myInstance()->OnPointerDown(nullptr);
        // FindDrone is not tested for null, since FindTarget found this drone for the same thing
        // before the step was shown. That holds as long as neither the thing nor the colours of
        // the drones change in between.
        case Target::DroneOfItsColor: return FindDrone(true)->Use();
        case Target::BrightBolt: return FindDrone(true)->RemoveLightning(thing->object);
        case Target::DullBolt: return FindDrone(false)->RemoveLightning(thing->object);
        case Target::FirstDrone: return Level().droneList[0]->Use();
        default: return;
    }
}
