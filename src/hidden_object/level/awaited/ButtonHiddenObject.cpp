// Stands in until the real ButtonHiddenObject.cpp is there.
#include "hidden_object/level/things/ButtonHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
REGISTER_CLASS(ButtonHiddenObject)
void ButtonHiddenObject::ChangeObject(HiddenObject*) {}
void ButtonHiddenObject::ShowYourSelf() {}
