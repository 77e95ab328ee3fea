#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Input.h"

// Lets two fingers enlarge the picture it lies on, and one finger move it about. Two quick taps bring it
// back.
class PinchZoom : public Component {
public:
    CLASS(PinchZoom, Component)
    FIELDS(touchBlockLayer, scale_factor, MAXSCALE, MIN_SCALE)
    OPTIONAL(touchBlockLayer)

    Ref<SceneObject> touchBlockLayer;  // keeps the fingers from pressing buttons, until all are lifted
    float scale_factor = 0.07f;        // a frame
    float MAXSCALE = 6;
    float MIN_SCALE = 1;

protected:
    void Start() override;
    void Update() override;
    void OnDisable() override { EndPinch(); }

private:
    bool IsEnlarged() const;
    void Restore();
    void checkDragPosition(Vector2 position);  // moves the picture there, as far as it reaches
    void Pinch(const Touch& first, const Touch& second);
    void BeginPinch();
    void EndPinch();

    Vector2 originalPos;
    bool _isPinch = false;
};
