// Stands in until the real PinchScaleCustom.cpp is there.
#include "hidden_object/level/PinchScaleCustom.h"

REGISTER_CLASS(PinchScaleCustom)
void PinchScaleCustom::Awake() {}
void PinchScaleCustom::UpdateCall() {}
void PinchScaleCustom::TranslateUI(float, Vector2) {}
