#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

// Tells whether a finger holds the slider that it lies on.
class SliderPointerHandler : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    CLASS(SliderPointerHandler, Component)

    bool Touched = false;
    Event<bool> OnTouched;

    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;

protected:
    void OnDisable() override { Touched = false; }  // nobody tells it of the end any more
};
