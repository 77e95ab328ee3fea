#include "hidden_object/level/GameHiddenObject.h"

#include "hidden_object/level/DragTranslateCustom.h"
#include "hidden_object/level/PinchScaleCustom.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/ButtonHiddenObject.h"
#include "hidden_object/level/units/ButtonBooster.h"
#include "hidden_object/level/units/Drone.h"

REGISTER_CLASS(GameHiddenObject)

GameHiddenObject* G::GameHiddenObject() {
    return dynamic_cast<::GameHiddenObject*>(CoreGameEngine::myInstance());
}
