#pragma once

#include <memory>
#include <span>

#include "platform/base/Ref.h"
#include "platform/routine/Routine.h"

class ButtonBooster;
class Drone;
class GameHiddenObject;
class HiddenObject;
class SceneObject;
struct TutorialStep;
struct TutorialData;
enum class TutorialType;

// The tutorials within a level: finding things, hints, drones, boosters. A part of GameHiddenObject.
//
// The level stands still while a step is shown, but for the torch's. A tutorial whose thing or drone is gone
// ends; one that has not come to its end begins anew in the next level.
class LevelTutorials {
public:
    void CheckTutorial();  // once the belt is full: begins the tutorial that is due
    void CheckTutorialHint();
    Routine CheckTutorialBoosterUnlimited();  // those that were taken along
    void CheckTutorialBoosterButton();
    // Also shows a tutorial that the player wants to see again, unless only new ones are asked for.
    Routine ShowTutorialBooster(Ref<ButtonBooster> booster, bool isCheckTutorialAlreadyDisplayed);
    // The warehouse has emptied, and waits for the ends of the tutorials that led there.
    Routine ShowTutorial_HO_Drone_1_5();
    Routine ShowTutorial_HO_Drone_2_5();
    void FinishTutorial();  // the level goes on, if it has not ended
    void EndTutorials();    // with the level: those that have shown do not come again

private:
    GameHiddenObject& Level();
    static bool IsAvailable(TutorialType type);  // not seen yet
    bool MayShowTutorial();
    void Begin(std::span<const TutorialStep> steps);
    Routine RunTutorial(std::span<const TutorialStep> steps);
    Routine Show(std::shared_ptr<TutorialData> step);
    Routine WaitUntilLevelRuns();
    SceneObject* FindTarget(const TutorialStep& step);
    void Act(const TutorialStep& step);
    bool ChooseThing(bool isFirst);  // on the belt; false when that is empty
    Drone* FindDrone(bool ofItsColor);
    SceneObject* ShowBolt(bool isBright);

    // For boosters (BoosterTutorials.cpp)
    Routine AwaitLastStage();  // of the belt, in a hurry
    Routine FillFirstDrone();
    void RestartClock();

    Ref<HiddenObject> thing;  // that the tutorial is about
};
