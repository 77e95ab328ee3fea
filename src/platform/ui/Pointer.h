#pragma once

#include <memory>

#include "platform/object/SceneObject.h"

// One press of a finger or the mouse. It stays up to date as long as the press lasts, also for who kept it.
struct PointerPress {
    Vector2 pressPosition;  // screen pixels, from the lower left
    Vector2 position;
    Vector2 movement;         // in this frame
    Ref<SceneObject> object;  // the tap target that lies under the pointer now
    int finger = 0;
    bool isHeld = true;
    bool isDrag = false;   // moved too far for a tap
    bool canClick = true;  // false once somebody else drags with this finger, or the system has taken it
};
using PointerEvent = std::shared_ptr<PointerPress>;

// A component gets the events whose handlers it inherits. Each event goes to the first object, from the
// touched one upward, that has a handler of its kind. `event` is null when the game itself makes the call.
struct PointerDownHandler {
    virtual void OnPointerDown(PointerEvent event) = 0;
};
struct PointerUpHandler {  // called on the object that took the press, wherever the finger is lifted
    virtual void OnPointerUp(PointerEvent event) = 0;
};
struct PointerExitHandler {  // the held finger left the object
    virtual void OnPointerExit(PointerEvent event) = 0;
};
struct PointerClickHandler {  // pressed and released on the same object
    virtual void OnPointerClick(PointerEvent event) = 0;
};
struct PointerDragHandler {  // each frame in which a held finger has moved
    virtual void OnPointerDrag(PointerEvent event) = 0;
    // Asked when a press turns into a drag this way: false offers it to the next handler above.
    virtual bool TakesDrag(Vector2) { return true; }
};
