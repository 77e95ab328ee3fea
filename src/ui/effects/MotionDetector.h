#pragma once

#include "platform/object/Component.h"

// Parallax: moves a layer of a picture a little when the player tilts the device, so that the picture seems
// deep.
class MotionDetector : public Component {
public:
    CLASS(MotionDetector, Component)
    FIELDS(movementSpeed)

    Vector2 movementSpeed{1, 1};  // larger for what is nearer
    Vector2 minPos, maxPos;       // how far it goes
    Vector3 initAcceleration;     // of the frame before

protected:
    void Start() override;
    void Update() override;
};
