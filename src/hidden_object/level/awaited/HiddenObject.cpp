// Stands in until the real HiddenObject.cpp is there.
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"

// Mostly flags: selecting, hinting and lying on the belt are each recorded here without animation.
REGISTER_CLASS(HiddenObject)

void HiddenObject::OnEnable() {
    // The image is fetched before the base class runs its own OnEnable.
    image = GetComponent<Image>(), Super::OnEnable();
}
void HiddenObject::Init() {
    // One chained assignment clears all three flags, so a thing starts unfound, unselected and off
    // the belt.
    Super::Init(), Show(), isFounded = isSelected = isOnBelt = false;
    // Each call creates another icon, named for example Teacup_beltIcon, under the level's
    // beltPool. The level must therefore exist before its things are initialised.
    conveyorBeltItem = SceneObject::Create(object->name + "_beltIcon", G::GameHiddenObject()->beltPool)
                           ->AddComponent<ConveyorBeltItem>();
    conveyorBeltItem->Represent(this);
}
void HiddenObject::Enable() {}
void HiddenObject::Disable() {}
void HiddenObject::Reset() {}
void HiddenObject::Hide() {
    Super::Hide();
}
Routine HiddenObject::UpdateCycle() {
    co_return;
}
void HiddenObject::AnimateToDestination(SceneObject*, Action callback) {
    // Called at once and without a check, so whatever follows the flight still happens, and an
    // empty callback must not be passed.
    callback();
}
void HiddenObject::OnPointerDown(PointerEvent) {
    // A press on a thing that is not on the belt is ignored.
    if (isOnBelt) SelectObject();
}
void HiddenObject::Clicked(PointerEvent) {}
void HiddenObject::Drag(PointerEvent) {}
void HiddenObject::Dragged(PointerEvent) {}
void HiddenObject::AssignColor(ObjectColorType newColor) {
    colorType = newColor;
}
void HiddenObject::PutOnBelt() {
    // Only the flag changes; the belt's own list is kept by ConveyorBelt::AddItem and RemoveItem.
    isOnBelt = true;
}
void HiddenObject::RemoveFromBelt() {
    isOnBelt = false;
}
void HiddenObject::SelectObject() {
    isSelected = true;
}
void HiddenObject::DeselectObject() {
    isSelected = false;
}
void HiddenObject::SetDroneTarget() {}
void HiddenObject::CreateStarItem(int) {}
void HiddenObject::RemoveStar() {}
void HiddenObject::PlayHint() {
    isHinting = true;
}
void HiddenObject::StopHint() {
    isHinting = false;
}
void HiddenObject::AnimateShowYourSelf() {}
SceneObject* HiddenObject::highlightObject() {
    return nullptr;
}
void HiddenObject::SetMaterial(std::shared_ptr<Material>) {}
void HiddenObject::TweenStealth(float, float targetStrength, Change, float) {
    // Jumps straight to the target strength; start value and duration have no effect.
    _currentStealthStrength = targetStrength;
}
// One list shared by all things and returned by reference, so callers can change it. SelectObject
// does not add to it.
std::vector<Ref<HiddenObject>>& HiddenObject::currentSelectedHiddenObjects() {
    static std::vector<Ref<HiddenObject>> all;
    return all;
}
Ref<HiddenObject>& HiddenObject::CurrentSelectedObject() {
    static Ref<HiddenObject> one;
    return one;
}
