#pragma once

#include "platform/base/Vector.h"

class Canvas;
class SceneObject;

// What canvases show at the moment, bottom first: drawn forwards, and searched backwards for taps.
class ShownGraphics {
public:
    static void Draw(Canvas& canvas);
    static void DrawAbove();  // what of the canvases drawn since then belongs above the whole interface
    static SceneObject* FindTapTarget(Vector2 screenPoint);
};
