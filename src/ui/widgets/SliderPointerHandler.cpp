/*
 * Touched is set before OnTouched is raised, so listeners find both in agreement. Being disabled
 * clears Touched without raising the event.
 */
#include "ui/widgets/SliderPointerHandler.h"

#include "core/engine/CDebug.h"

REGISTER_CLASS(SliderPointerHandler)

void SliderPointerHandler::OnPointerDown(PointerEvent) {
    CDebug::Log("Slider : ", object->name, " was touched !!!");
    Touched = true;
    OnTouched(true);
}

void SliderPointerHandler::OnPointerUp(PointerEvent) {
    CDebug::Log("Slider : ", object->name, " was untouched !!!");
    Touched = false;
    OnTouched(false);
}
