#pragma once

#include "platform/base/Event.h"
#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

// A window onto larger content that the player drags about. It cuts off what lies outside.
class ScrollView : public Component, public PointerDragHandler {
public:
    CLASS(ScrollView, Component)
    FIELDS(content, horizontal, vertical, horizontalBar, verticalBar)
    OPTIONAL(horizontalBar, verticalBar)
    ScrollView() { role = UIRole::Clip; }

    Ref<SceneObject> content;
    bool horizontal = true, vertical = true;
    // The handles of scroll bars, somewhere below this object. Their anchors follow the content, and they are
    // hidden while all of it is seen.
    Ref<SceneObject> horizontalBar, verticalBar;

    // 0..1 on each axis, also the values of the bars; y = 1 is the top. Without room to scroll: 0 and 1.
    Vector2 NormalizedPosition();
    void SetNormalizedPosition(Vector2 position);
    void SetHorizontalPosition(float x);
    void SetVerticalPosition(float y);

    Event<Vector2> OnScrolled;  // the normalised position, at most once a frame

    void ScrollByWheel(Vector2 notches);

    void OnPointerDrag(PointerEvent event) override;
    bool TakesDrag(Vector2 way) override;  // when it can scroll this way

protected:
    void LateUpdate() override;

private:
    struct Extent;
    Extent Measure();
    void MoveBy(Vector2 distance);  // in this object's space; stops at the content's edges
    void DragBar(const SceneObject* bar, Vector2 distance);
    void Glide();
    void ShowBars();

    Vector2 velocity;  // units a second, after the finger has let go
    PointerEvent drag;
    Vector2 lastPosition{-1, -1};
};
