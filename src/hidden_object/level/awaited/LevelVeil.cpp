// Stands in until the real LevelVeil.cpp is there.
#include "hidden_object/level/GameHiddenObject.h"

void GameHiddenObject::LayVeil() {}
