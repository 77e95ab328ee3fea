#pragma once

#include <vector>

#include "platform/object/SceneObject.h"

// Controls that lie above the dimming layer for a while, without seeming to move. Each one hangs in a frame
// that looks like its parent, so that its own place and scale stay as they are, and what animates them goes
// on. An empty object keeps its place among its neighbours.
class HighlightedControls {
public:
    void Lift(SceneObject* control, SceneObject* container);
    void Follow();   // their screen, which may have moved or changed its shape
    void PutBack();  // those whose screen is gone meanwhile are destroyed
    bool IsEmpty() const { return lifted.empty(); }

private:
    struct Lifted {
        Ref<SceneObject> control, place, frame;
        Vector2 position;  // of the place
    };
    std::vector<Lifted> lifted;
};
