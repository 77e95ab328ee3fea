/*
 * Shifts the picture by the fingers' movement in each unblocked update, keeps it in its frame, and
 * lets part of the movement run on after the fingers are lifted.
 */
#include "hidden_object/level/DragTranslateCustom.h"

#include <algorithm>

REGISTER_CLASS(DragTranslateCustom)

void DragTranslateCustom::UpdateCall() {
    if (IsBlocked()) return;
    Vector3 former = object->LocalPosition();
    std::vector<Touch> fingers = Use.Fingers();
    if (Gestures::AreAllLifted(fingers)) OnDragEnded.Raise();

    Vector2 movement = Gestures::Movement(fingers);
    if (movement != Vector2()) {
        OnDragStarted.Raise();
        TranslateUI(movement);
    }
    Vector3 whole = remaining + object->LocalPosition() - former;
    Dampen(former);
    // Inertia 0 keeps what Dampen has left, 1 restores the whole movement, and 0.5 lies halfway.
    if (fingers.empty() && damping > 0) remaining = Lerp(remaining, whole, std::clamp(inertia, 0.0f, 1.0f));
}

void DragTranslateCustom::TranslateUI(Vector2 screenDelta) {
    MoveTo(ScreenPosition() + screenDelta * sensitivity);
    KeepInFrame();
}
