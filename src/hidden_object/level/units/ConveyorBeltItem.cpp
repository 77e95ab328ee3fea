#include "hidden_object/level/units/ConveyorBeltItem.h"

#include "core/util/Helper.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"

REGISTER_CLASS(ConveyorBeltItem)

void ConveyorBeltItem::SetObject(HiddenObject* hiddenObjectDependency) {
    hiddenObject = hiddenObjectDependency;
    object->SetLocalScale({1, 1, 1});
    if (!imageIcon) imageIcon = object->GetOrAddComponent<Image>();
    imageIcon->keepAspect = true;
    imageIcon->sprite = hiddenObject->conveyorBeltSprite;
    UpdateColorAssignment();
    if (G::GameHiddenObject()->DronesLocked()) imageIcon->color = Helper::COLOR_ITEM_DRONE_LOCKED;
    Hide();
}

void ConveyorBeltItem::Show() {
    Super::Show();
    imageIcon->SetEnabled(true);
}

void ConveyorBeltItem::Hide() {
    Super::Hide();
    imageIcon->SetEnabled(false);
}

void ConveyorBeltItem::MarkAsDone(bool isDone) {
    object->SetActive(!isDone);
    if (isDone) hiddenObject->SetDroneTarget();
}

void ConveyorBeltItem::UpdateColorAssignment() {
    imageIcon->color = Helper::GetColorByType(hiddenObject->colorType);
}

void ConveyorBeltItem::Clicked(PointerEvent event) {
    Super::Clicked(event);
    if (!hiddenObject->isSelected) ConveyorBelt::myInstance()->UseHint(this);
}

void ConveyorBeltItem::SlideTo(float x) {
    slide.Kill();
    slide = MoveLocalXTo(object, x, 1_s).SetEase(Ease::InOutSine).SetRealTime();
}
