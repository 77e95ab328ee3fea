// Stands in until the real ConveyorBeltItem.cpp is there.
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/things/HiddenObject.h"
// An item is tied to its thing by Represent, which HiddenObject::Init calls right after creating
// it.
REGISTER_CLASS(ConveyorBeltItem)

void ConveyorBeltItem::Represent(HiddenObject* thing) { hiddenObject = thing; }
void ConveyorBeltItem::Show() { Super::Show(); }
void ConveyorBeltItem::Hide() { Super::Hide(); }
// Changes no state, so the item looks and counts the same afterwards.
void ConveyorBeltItem::MarkAsDone(bool) {}
void ConveyorBeltItem::UpdateColorAssignment() {}
// Does not pass the click on to the thing it represents.
void ConveyorBeltItem::Clicked(PointerEvent) {}
void ConveyorBeltItem::PlayEnterAnimation() {}
void ConveyorBeltItem::PlayExitAnimation() {}
void ConveyorBeltItem::PlayFullExitAnimationSeekAndDestroy() {}
void ConveyorBeltItem::PlayReverseEnterAnimation() {}
void ConveyorBeltItem::PlayReverseExitAnimation() {}
