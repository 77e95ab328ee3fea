#pragma once

#include "platform/base/Vector.h"

class Canvas;
class SceneObject;

// What canvases show at the moment, bottom first: drawn forwards, and searched backwards for taps.
class ShownGraphics {
public:
    static void Draw(Canvas& canvas);
    static SceneObject* FindTapTarget(Vector2 screenPoint);
};
