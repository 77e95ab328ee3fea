#pragma once

#include "platform/base/Callback.h"
#include "platform/routine/Routine.h"

class ButtonBooster;
class GameHiddenObject;

// How a level teaches its player: finding things, hints, drones, boosters. A part of GameHiddenObject.
class LevelLessons {
public:
    void CheckTutorial();  // when the level starts
    void CheckTutorialHint();
    void CheckTutorialBoosterUnlimited();
    void CheckTutorialBoosterButton();
    Routine ShowTutorialBooster(Ref<ButtonBooster> booster, bool isCheckTutorialAlreadyDisplayed);
    // The warehouse has emptied; it goes on with the callback.
    void ShowTutorial_HO_Drone_1_5(Action callback);
    void ShowTutorial_HO_Drone_2_5(Action callback);
    void FinishTutorial();

protected:
    bool _isTutorialDroneRunning = false;  // a lesson about drones has begun in this level

private:
    GameHiddenObject& Level();
};
