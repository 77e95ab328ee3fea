#pragma once

#include "platform/base/Event.h"
#include "platform/object/Component.h"
#include "platform/ui/Gestures.h"

// Zooms the level's picture with two fingers, about their middle.
class PinchScaleCustom : public Component {
public:
    CLASS(PinchScaleCustom, Component)
    FIELDS(minimumScale, maximumScale, relative, sensitivity, damping, FrameTransform)

    Event<> OnScaleStarted, OnScaleEnded;
    void UpdateCall();  // one step; the component makes one each frame
    virtual void TranslateUI(float pinchScale, Vector2 pinchScreenCenter);

    FingerFilter Use;
    Vector3 minimumScale{1, 1, 1}, maximumScale{2, 2, 1};
    bool relative = true;  // about the middle of the fingers
    float sensitivity = 1;
    float damping = -1;
    Ref<SceneObject> FrameTransform;

protected:
    void Awake() override;
    void Update() override { UpdateCall(); }

private:
    Vector3 remainingScale;
};
