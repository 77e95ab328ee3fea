// Stands in until the real ComboBar.cpp is there.
#include "hidden_object/level/units/ComboBar.h"
#include "hidden_object/level/CoreGameEngine.h"
REGISTER_CLASS(ComboBar)
static Ref<ComboBar> current;
ComboBar* ComboBar::myInstance() { return current; }

void ComboBar::OnEnable() { current = this; }
void ComboBar::OnDisable() {}
// Every find gets the same pair, whatever the thing or the number passed in; no combo builds up.
ScoreCashPair ComboBar::StartCombo(HiddenObject*, int) { return {1, 10}; }
void ComboBar::AddMatchingColorScore(AbstractCoreUnit*, ScoreCashPair, int) {}
// Goes straight to the engine's score with its sign unchanged, so a deduction must arrive
// negative.
void ComboBar::AddPenalty(SceneObject* origin, int penalty) { CoreGameEngine::myInstance()->AddScore(float(penalty), origin); }
void ComboBar::ReduceCombo(int) {}
void ComboBar::UpdateComboBox() {}
