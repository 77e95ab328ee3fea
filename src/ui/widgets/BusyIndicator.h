#pragma once

#include "platform/object/Component.h"

// A spinner that blocks input while something is under way, but never for ever: the response may not come.
// With a canvas of its own it lies above popups meanwhile.
class BusyIndicator : public Component {
public:
    CLASS(BusyIndicator, Component)
    FIELDS(timeout)

    void Show();  // anew, when it is shown already
    void Hide() { object->SetActive(false); }

    float timeout = 15;  // seconds

protected:
    void OnDisable() override { SetOrder(0); }

private:
    void SetOrder(int order);
    Routine HideAfterTimeout();
    RoutineHandle hiding;
};
