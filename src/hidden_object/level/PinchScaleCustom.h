#pragma once

#include "hidden_object/level/PanZoomGesture.h"

// Zooms the level's picture with two fingers.
class PinchScaleCustom : public PanZoomGesture {
public:
    CLASS(PinchScaleCustom, PanZoomGesture)
    FIELDS(minimumScale, maximumScale, relative)

    Event<> OnScaleStarted, OnScaleEnded;  // in each frame while it does, or while there is no finger
    void UpdateCall() override;
    virtual void TranslateUI(float pinchScale, Vector2 pinchScreenCenter);

    Vector3 minimumScale{1, 1, 1}, maximumScale{2, 2, 1};
    bool relative = true;  // about the middle of the fingers, not its own
};
