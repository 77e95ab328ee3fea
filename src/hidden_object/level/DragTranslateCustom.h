#pragma once

#include "platform/base/Event.h"
#include "platform/object/Component.h"
#include "platform/ui/Gestures.h"

// Moves the level's picture with one finger. It always fills its frame.
class DragTranslateCustom : public Component {
public:
    CLASS(DragTranslateCustom, Component)
    FIELDS(sensitivity, damping, inertia, FrameTransform)

    Event<> OnDragStarted, OnDragEnded;
    void UpdateCall();  // one step; the component makes one each frame
    void TranslateUI(Vector2 screenDelta);

    FingerFilter Use;
    float sensitivity = 1;
    float damping = -1;  // below 0: it follows at once
    float inertia = 0;
    Ref<SceneObject> FrameTransform;

protected:
    void Awake() override;
    void Update() override { UpdateCall(); }

private:
    Vector3 remainingTranslation;
};

// The local position nearest to its own where `target` covers `boundingRect`; its middle when it is smaller.
Vector2 CalculateDragLimitPosition(const SceneObject& boundingRect, const SceneObject& target);
