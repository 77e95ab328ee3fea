// Stands in until the real StarItem.cpp is there.
#include "hidden_object/level/units/StarItem.h"

REGISTER_CLASS(StarItem)
void StarItem::Init() {}
void StarItem::OnEnable() {}
