#pragma once

#include <vector>

#include "platform/object/SceneObject.h"

// Controls that lie above the dimming layer for a while, without seeming to move. Each one hangs in a frame
// with the transform of its parent, so that its own position and scale stay as they are, and what animates
// them goes on. An empty placeholder keeps its room in the layout.
class HighlightedControls {
public:
    void Highlight(SceneObject* control, SceneObject* container);
    void Follow();   // their screen, which may have moved or changed its shape
    void Restore();  // those whose screen is gone meanwhile are destroyed
    bool IsEmpty() const { return highlighted.empty(); }

private:
    struct Control {
        Ref<SceneObject> object, placeholder, frame;
        Vector2 position;  // of the placeholder
    };
    std::vector<Control> highlighted;
};
