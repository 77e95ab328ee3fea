// Stands in until the real ButtonBooster.cpp is there.
#include "hidden_object/level/units/ButtonBooster.h"
#include "hidden_object/meta/Booster.h"
REGISTER_CLASS(ButtonBooster)

void ButtonBooster::OnEnable() { Super::OnEnable(); }
void ButtonBooster::OnDisable() { Super::OnDisable(); }
// Neither Init keeps anything, the booster type included.
void ButtonBooster::Init() {}
void ButtonBooster::Init(BoosterType) {}
void ButtonBooster::UpdateBoosterAmount() {}
void ButtonBooster::UseBooster() {}
void ButtonBooster::ShowTutorial() {}
// A click ends here: it does not reach UseBooster, which is empty as well, so no booster is spent.
void ButtonBooster::OnPointerClick(PointerEvent) {}
