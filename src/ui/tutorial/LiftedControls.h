#pragma once

#include <vector>

#include "platform/object/SceneObject.h"

// Controls that lie above the dimming layer for a while, without seeming to move. An empty object keeps the
// place of each, so that its neighbours stay where they are and it finds back.
class LiftedControls {
public:
    void Lift(SceneObject* control, SceneObject* container);
    void PutBack();  // those whose screen is gone meanwhile are destroyed
    bool IsEmpty() const { return lifted.empty(); }

private:
    struct Lifted {
        Ref<SceneObject> control, place;
    };
    std::vector<Lifted> lifted;
};
