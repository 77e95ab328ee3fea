#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

// Brings presses to the objects under them. Lives on the object "EventSystem" of a scene.
class EventSystem : public Component {
public:
    CLASS(EventSystem, Component)

    static EventSystem* Current();

    SceneObject* Selected() const { return selected; }
    void SetSelected(SceneObject* object) { selected = object; }  // none clears it

    // The topmost tap target at a point of the screen, or none.
    static SceneObject* HitTest(Vector2 screenPoint);
    // Clicks by code, under the button's own state: true when a handler took it.
    static bool Click(SceneObject* object);

    static void HandleInput();  // the frame loop's own

private:
    Ref<SceneObject> selected;
};
