/*
 * Runs its setup, which highlights the object, whenever it is enabled.
 */
#include "hidden_object/level/units/StarItem.h"

REGISTER_CLASS(StarItem)

void StarItem::OnEnable() {
    Super::OnEnable();
    Init();
}

void StarItem::Init() {
    Super::Init();
    HighlightObject();
}
