// Stands in until the real ScoreIndicator.cpp is there.
#include "hidden_object/level/units/ScoreIndicator.h"

REGISTER_CLASS(ScoreIndicator)
void ScoreIndicator::OnEnable() {}
void ScoreIndicator::OnDisable() {}
void ScoreIndicator::ShowAdded(float, SceneObject*, Vector3) {}
