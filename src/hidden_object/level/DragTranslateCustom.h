#pragma once

#include "hidden_object/level/PanZoomGesture.h"

// Moves the level's picture with a finger.
class DragTranslateCustom : public PanZoomGesture {
public:
    CLASS(DragTranslateCustom, PanZoomGesture)
    FIELDS(inertia)

    Event<> OnDragStarted, OnDragEnded;  // in each frame while it moves, or while there is no finger
    void UpdateCall() override;
    void TranslateUI(Vector2 screenDelta);

    float inertia = 0;  // 0..1: with damping, how much of the movement outlasts the finger
};
