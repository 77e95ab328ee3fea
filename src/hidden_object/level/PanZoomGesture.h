#pragma once

#include "platform/base/Event.h"
#include "platform/object/Component.h"
#include "platform/ui/Gestures.h"

// What moving and zooming the level's picture have in common: fingers that were put down on it, and the frame
// that it always fills. Both are blocked while a tutorial runs and while the player carries a thing.
class PanZoomGesture : public Component {
public:
    CLASS(PanZoomGesture, Component)
    FIELDS(sensitivity, damping, FrameTransform)
    OPTIONAL(FrameTransform)

    virtual void UpdateCall() = 0;  // one step; the component makes one each frame

    // The local position nearest to its own where `target` covers `boundingRect`; its middle when it is
    // smaller.
    static Vector2 CalculateDragLimitPosition(const SceneObject& boundingRect, const SceneObject& target);

    FingerFilter Use;
    float sensitivity = 1;
    float damping = -1;               // below 0: the picture follows immediately
    Ref<SceneObject> FrameTransform;  // null: the canvas

protected:
    void Awake() override;
    void Update() override { UpdateCall(); }

    static bool IsBlocked();
    Vector2 ScreenPosition() const;
    void MoveTo(Vector2 screenPoint);
    void KeepInFrame();
    // Takes back what of the movement since `former` is left for later frames.
    void Dampen(Vector3 former);

    Vector3 remaining;  // of the movement
};
