// Stands in until the real ConveyorBelt.cpp is there.
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
REGISTER_CLASS(ConveyorBelt)
static Ref<ConveyorBelt> current;
// Null until a belt has been enabled for the first time.
ConveyorBelt* ConveyorBelt::myInstance() { return current; }

void ConveyorBelt::OnEnable() { current = this; }
void ConveyorBelt::OnDisable() {}
void ConveyorBelt::Init() { Super::Init(); }
void ConveyorBelt::PopulateBelt() {}
// False tells the caller that nothing was taken from the pool.
bool ConveyorBelt::AddItemFromPool() { return false; }
// Appends without looking for duplicates; the list holds what callers put in, in that order.
void ConveyorBelt::AddItem(ConveyorBeltItem* item) { conveyorbeltItems.push_back(item); }
// Erases every entry equal to the item, and does nothing when it is not there.
void ConveyorBelt::RemoveItem(ConveyorBeltItem* item) { std::erase(conveyorbeltItems, item); }
void ConveyorBelt::MoveRemainingItems(ConveyorBeltItem*) {}
void ConveyorBelt::SetItemColors(ObjectColorType) {}
int ConveyorBelt::PositionOnBelt(const HiddenObject*) const { return 0; }
// Stays false even for an empty list, so the belt never reports itself as done.
bool ConveyorBelt::ConveyorbeltItemsDone() const { return false; }
void ConveyorBelt::SeekAndDestroyClearItem(ConveyorBeltItem*) {}
void ConveyorBelt::ResetTimer() {}
void ConveyorBelt::SetTimings(float) {}
// Ends at its first step, so no timed work happens on the belt.
Routine ConveyorBelt::UpdateCycle() { co_return; }
bool ConveyorBelt::UseHint(ConveyorBeltItem*) { return false; }
void ConveyorBelt::UseSuperGoggle() {}
void ConveyorBelt::ShowLightning() {}
void ConveyorBelt::ShowFreezeProgress(float) {}
void ConveyorBelt::PlayEnterAnimation() {}
