/*
 * Turns the pinch of the filtered fingers into a new scale, within the limits. With `relative` set
 * it also shifts the picture, so that the point between the fingers stays put.
 */
#include "hidden_object/level/PinchScaleCustom.h"

#include <algorithm>
#include <cmath>

REGISTER_CLASS(PinchScaleCustom)

void PinchScaleCustom::UpdateCall() {
    if (IsBlocked()) return;
    Vector3 former = object->LocalPosition();
    std::vector<Touch> fingers = Use.Fingers();
    if (Gestures::AreAllLifted(fingers)) OnScaleEnded.Raise();

    float ratio = Gestures::PinchRatio(fingers);
    if (ratio != 1) {
        OnScaleStarted.Raise();
        Vector3 scale = object->LocalScale(), next = scale * std::pow(ratio, sensitivity);
        next = {std::clamp(next.x, minimumScale.x, maximumScale.x),
                std::clamp(next.y, minimumScale.y, maximumScale.y),
                std::clamp(next.z, minimumScale.z, maximumScale.z)};
        // By as much as it really grows, or else it would slide away at the limits.
        if (relative) TranslateUI(next.x / scale.x, Gestures::Center(fingers));
        object->SetLocalScale(next);
    }
    // Clamping comes last, because the new scale changes how far the picture may move.
    Dampen(former);
    KeepInFrame();
}

void PinchScaleCustom::TranslateUI(float pinchScale, Vector2 pinchScreenCenter) {
    // With the fingers' middle at x 100, the picture at 300 and a growth of 1.5, it moves to 100 +
    // 200 * 1.5 = 400.
    MoveTo(pinchScreenCenter + (ScreenPosition() - pinchScreenCenter) * pinchScale);
}
