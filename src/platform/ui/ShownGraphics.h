#pragma once

#include <vector>

#include "platform/base/Vector.h"

class Canvas;
class SceneObject;

// What canvases show at the moment, bottom first: drawn forwards, and hit-tested backwards.
class ShownGraphics {
public:
    static void Draw(Canvas& canvas);
    static void DrawAbove();  // what of the canvases drawn since then belongs above the whole UI
    static SceneObject* FindTapTarget(Vector2 screenPoint);

    // What takes taps within a distance of a point, topmost first, down to what hides all else there. Lists
    // and masks keep theirs to themselves: a point outside finds nothing in them.
    struct TapArea {
        SceneObject* object;
        Rect area;        // around it, in pixels
        Vector2 size;     // of the object itself, which may be rotated
        Vector2 nearest;  // its nearest point
        Vector2 way;      // that leads there, along its own sides
    };
    static std::vector<TapArea> TapAreasNear(Vector2 screenPoint, float distance);
};
