#pragma once

#include "platform/object/Component.h"

class Camera;

// Makes an object of the world feel taps and raycasts: a box around its origin, in its own units.
class BoxCollider : public Component {
public:
    CLASS(BoxCollider, Component)
    FIELDS(size, offset)

    Vector2 size{1, 1};
    Vector2 offset;  // of the middle

    // All enabled boxes under a point of the screen, front to back; without a camera as the main one sees
    // them.
    static std::vector<BoxCollider*> AllUnder(Vector2 screenPoint, const Camera* camera = nullptr);

protected:
    void OnEnable() override;
    void OnDisable() override;
};
