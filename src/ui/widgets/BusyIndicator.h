#pragma once

#include "platform/object/Component.h"

// Keeps the player from pressing anything while something is under way, but never for ever: the answer may
// not come. With a canvas of its own it lies above popups meanwhile.
class BusyIndicator : public Component {
public:
    CLASS(BusyIndicator, Component)
    FIELDS(longest)

    void Show();  // anew, when it is shown already
    void Hide() { object->SetActive(false); }

    float longest = 15;  // seconds

protected:
    void OnDisable() override { SetOrder(0); }

private:
    void SetOrder(int order);
    Routine HideLater();
    RoutineHandle hiding;
};
