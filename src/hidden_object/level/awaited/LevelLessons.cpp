// Stands in until the real LevelLessons.cpp is there.
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/units/ButtonBooster.h"

void LevelLessons::CheckTutorial() {}
void LevelLessons::CheckTutorialHint() {}
void LevelLessons::CheckTutorialBoosterUnlimited() {}
void LevelLessons::CheckTutorialBoosterButton() {}
// Finishes immediately, so a caller awaiting the lesson goes straight on.
Routine LevelLessons::ShowTutorialBooster(Ref<ButtonBooster>, bool) {
    co_return;
}
// Shows nothing but still runs the callback, since whatever was to follow the lesson would
// otherwise never happen.
void LevelLessons::ShowTutorial_HO_Drone_1_5(Action callback) {
    callback();
}
void LevelLessons::ShowTutorial_HO_Drone_2_5(Action callback) {
    callback();
}
void LevelLessons::FinishTutorial() {}
