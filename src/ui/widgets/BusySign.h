#pragma once

#include "platform/base/Event.h"
#include "platform/object/Component.h"

// Keeps the player from pressing what lies below while something is under way, but never for ever: the answer
// may not come.
class BusySign : public Component {
public:
    CLASS(BusySign, Component)
    FIELDS(longest)

    void Show();  // anew, when it is shown already
    void Hide() { object->SetActive(false); }

    float longest = 15;  // seconds
    Event<> OnTooLate;

private:
    Routine HideLater();
    RoutineHandle hiding;
};
