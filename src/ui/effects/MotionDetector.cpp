/*
 * Adds the change of acceleration since the last frame to the layer's position, so that a device
 * held still leaves it where it is, and keeps it within limits fixed at the start.
 */
#include "ui/effects/MotionDetector.h"

#include "platform/ui/Input.h"

REGISTER_CLASS(MotionDetector)

void MotionDetector::Start() {
    // A speed of 2 allows 6 units sideways and 10 up or down. Speeds must not be negative, because
    // std::clamp needs the lower limit first.
    maxPos = movementSpeed * Vector2{3, 5};
    minPos = -maxPos;
    initAcceleration = Input::Acceleration();
}

void MotionDetector::Update() {
    Vector3 acceleration = Input::Acceleration();
    Vector2 change(acceleration - initAcceleration);
    initAcceleration = acceleration;
    Vector2 position = object->AnchoredPosition() + change * movementSpeed * 10;
    object->SetAnchoredPosition(
        {std::clamp(position.x, minPos.x, maxPos.x), std::clamp(position.y, minPos.y, maxPos.y)});
}
