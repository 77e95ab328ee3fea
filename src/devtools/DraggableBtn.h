#pragma once

#include "platform/object/Component.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Pointer.h"

// A button that can be dragged about, and snaps to the nearest edge of the screen when it is released.
class DraggableBtn : public Component,
                     public PointerDownHandler,
                     public PointerDragHandler,
                     public PointerUpHandler {
public:
    CLASS(DraggableBtn, Component)

    void SetClickCallback(Action callback) { clickCallback = std::move(callback); }

    void OnPointerDown(PointerEvent event) override;
    void OnPointerDrag(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;

protected:
    void OnEnable() override { Snap(); }

private:
    static bool TestValidClick(Vector2 start, Vector2 end);
    void Snap();

    Vector2 startPos, delta;  // when it was pressed: where it was, and how far from the pointer
    Action clickCallback;
    Tween glide;
};
