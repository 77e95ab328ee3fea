#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

// An invisible ground for taps. A button in its place would take room from the small controls that lie on it.
class TapGround : public Component, public PointerClickHandler {
public:
    CLASS(TapGround, Component)
    void OnPointerClick(PointerEvent) override { OnTap(); }
    Event<> OnTap;
};

// For what opens without being a popup, such as a small menu: the back key closes it before anything below,
// and so does a tap on `beside`.
class ClosedByBackKey : public Component {
public:
    CLASS(ClosedByBackKey, Component)
    FIELDS(beside)
    OPTIONAL(beside)

    Ref<TapGround> beside;  // there as long as this is open

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Close() { object->SetActive(false); }
};
