#pragma once

#include "platform/ui/Button.h"

class Slider : public Selectable, public PointerDragHandler {
public:
    CLASS(Slider, Selectable)
    FIELDS(minimum, maximum, wholeNumbers, value, fill, handle, onValueChanged)
    OPTIONAL(fill, handle)

    float Value() const { return Fit(value); }  // always within the range, also after that has changed
    void SetValue(float value);                 // clamped to the range
    void SetValueSilently(float value);

    float minimum = 0, maximum = 1;
    bool wholeNumbers = false;
    Ref<SceneObject> fill, handle;  // their anchors follow the value
    Event<float> OnValueChanged;
    std::string onValueChanged;  // content's listener

    void OnPointerDown(PointerEvent event) override;
    void OnPointerDrag(PointerEvent event) override;

protected:
    void LateUpdate() override;

private:
    float Fit(float value) const;
    float PointedValue(const PointerPress& press) const;

    float value = 0;
    float grip = 0;  // from the handle's middle to where it was taken, in values
};
