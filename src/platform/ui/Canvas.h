#pragma once

#include "platform/object/Component.h"
#include "platform/reflect/Enum.h"

class Camera;

ENUM(CanvasMode, Overlay, Camera, World)

// The root of a piece of UI. Everything below it is drawn in hierarchy order, later siblings on top.
//
// A canvas within another one shares that one's transform and mode. Without an order it is a plain part of
// it; with one it is drawn by that, and no mask around it cuts it off.
class Canvas : public Component {
public:
    CLASS(Canvas, Component)
    FIELDS(mode, order, referenceSize, match, worldCamera)
    OPTIONAL(worldCamera)
    Canvas() { role = UIRole::Canvas; }

    CanvasMode mode = CanvasMode::Overlay;  // may be switched at any time
    int order = 0;                          // canvases with higher ones are drawn later
    Vector2 referenceSize{1920, 1080};      // what the content is authored for
    float match = 0.5f;       // which side is kept when the screen's shape differs: 0 width, 1 height
    Ref<Camera> worldCamera;  // Camera and World mode; the main camera when null

    float ScaleFactor() const;  // screen pixels per unit
    // The camera that conversions between screen and canvas need: null for an overlay.
    Camera* EventCamera() const;
    static Camera* EventCameraOf(const SceneObject* object);  // of the nearest canvas above it

    void UpdateTransform();  // fits it to the screen; done before layout, and when asked

    static void UpdateAllTransforms();
    static std::vector<Canvas*> InOrder();         // active ones that are drawn by their order, bottom first
    static Canvas* Of(const SceneObject* object);  // the nearest above it, itself included

protected:
    void Awake() override { UpdateTransform(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    bool IsRoot() const { return !Of(object->Parent()); }
    bool IsDrawnByItsOrder() const;
};

// Fades and blocks everything below it together.
class CanvasGroup : public Component {
public:
    CLASS(CanvasGroup, Component)
    FIELDS(alpha, interactable, blocksTaps)
    CanvasGroup() { role = UIRole::CanvasGroup; }

    float alpha = 1;  // never changes what can be tapped
    bool interactable = true;
    bool blocksTaps = true;

    // False when a group on or above the object says so.
    static bool IsInteractable(const SceneObject* object);
};

// Cuts off what its children draw outside of its rectangle.
class Mask : public Component {
public:
    CLASS(Mask, Component)
    Mask() { role = UIRole::Clip; }
};
