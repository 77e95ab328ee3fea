// Stands in until the real Score.cpp is there.
#include "hidden_object/level/units/Score.h"

REGISTER_CLASS(Score)
static Ref<Score> current;
Score* Score::myInstance() { return current; }
void Score::OnEnable() { current = this; }
void Score::SetScore(float) {}
void Score::ShowAdded(float, SceneObject*) {}
void Score::SetRemaining(int) {}
