#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

// Brings presses to the objects under them. Lives on the object "EventSystem" of a scene.
class EventSystem : public Component {
public:
    CLASS(EventSystem, Component)

    // The button or field that was pressed last; an input field types only while it is selected.
    static SceneObject* Selected();
    static void SetSelected(SceneObject* object);  // null clears it

    // What a tap at a point of the screen reaches, or null: the topmost tap target of the UI, then colliders
    // in the world that have a handler. Small controls also feel taps beside them.
    static SceneObject* HitTest(Vector2 screenPoint);
    // Clicks by code, under the button's own state: true when a handler took it.
    static bool Click(SceneObject* object);

    static SceneObject* PressedObject(int finger);  // the tap target that this finger was put down on
    static SceneObject* Hovered();                  // the tap target under the mouse while nothing is pressed

    static void HandleInput();  // called by the frame loop only
};
