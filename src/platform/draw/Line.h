#pragma once

#include "platform/draw/WorldGraphic.h"

// A line between two objects, which it follows, or between two points of the world.
class Line : public WorldGraphic {
public:
    CLASS(Line, WorldGraphic)
    FIELDS(from, to, start, end, startColor, endColor, startWidth, endWidth)
    OPTIONAL(from, to)

    Ref<SceneObject> from, to;
    Vector3 start, end;  // where there is no object
    Color startColor, endColor;
    float startWidth = 1, endWidth = 1;  // in units of the world

    void Draw(const Matrix& view, float alpha) override;
};
