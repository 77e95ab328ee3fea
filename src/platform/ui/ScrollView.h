#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

// A window onto larger content that the player drags about.
class ScrollView : public Component, public PointerDownHandler, public PointerUpHandler, public PointerDragHandler {
public:
    CLASS(ScrollView, Component)
    FIELDS(content, horizontal, vertical, horizontalBar, verticalBar)
    OPTIONAL(horizontalBar, verticalBar)

    Ref<SceneObject> content;
    bool horizontal = true, vertical = true;
    Ref<SceneObject> horizontalBar, verticalBar;  // handles; their anchors follow the content

    // 0..1 on each axis; y = 1 is the top. Without room to scroll: 0 and 1.
    Vector2 NormalisedPosition();
    void SetNormalisedPosition(Vector2 position);
    void SetHorizontalPosition(float x);
    void SetVerticalPosition(float y);

    Event<Vector2> OnScrolled;

    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;
    void OnPointerDrag(PointerEvent event) override;

protected:
    void LateUpdate() override;

private:
    Vector2 lastPointer, velocity;
    bool isDragging = false;
};
