// Stands in until the real DragTranslateCustom.cpp is there.
#include "hidden_object/level/DragTranslateCustom.h"

REGISTER_CLASS(DragTranslateCustom)
void DragTranslateCustom::Awake() {}
void DragTranslateCustom::UpdateCall() {}
void DragTranslateCustom::TranslateUI(Vector2) {}
