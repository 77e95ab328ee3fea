/*
 * Fits canvases to the screen or to a camera's view and answers which canvas or group governs an
 * object. Enabled canvases stand in a shared list, which UpdateAllTransforms and InOrder go
 * through. A root canvas gets a rectangle in its own units and a matrix that scales these back to
 * pixels; a nested one asks the canvas above for its camera and scale, up to the root. Lookups
 * climb the parents and know components by their role.
 */
#include "platform/ui/Canvas.h"

#include <algorithm>
#include <cmath>

#include "platform/base/PerGame.h"
#include "platform/base/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/object/HierarchyOrder.h"

REGISTER_CLASS(Canvas)
REGISTER_CLASS(CanvasGroup)
REGISTER_CLASS(Mask)

namespace {

PerGame<std::vector<Canvas*>> activeCanvases;

constexpr float distanceFromCamera = 100;

// The screen lies with its lower left corner at the world's origin, one pixel a unit.
Matrix ScreenTransform(const SceneObject* object, Vector2 pixels, float factor) {
    return {{factor, 0, 0}, {0, factor, 0}, {0, 0, factor}, pixels * object->Pivot()};
}

// A plane in front of the camera that fills its view.
Matrix CameraTransform(const SceneObject* object, const Camera* camera, Vector2 pixels, float factor) {
    // The orthographic size is half the height of the view: a size of 5 on 1000 pixels makes 0.01
    // units a pixel.
    float unitsPerPixel = camera->orthographicSize * 2 / std::max(pixels.y, 1.0f);
    Matrix view = Matrix::TRS(camera->object->Position(), {0, 0, camera->object->Rotation()}, {1, 1, 1});
    // Measured from the middle, because the camera's position is the middle of its view.
    Vector2 pivot = (object->Pivot() - Vector2{0.5f, 0.5f}) * pixels * unitsPerPixel;
    float scale = unitsPerPixel * factor;
    return view * Matrix{{scale, 0, 0}, {0, scale, 0}, {0, 0, scale}, {pivot.x, pivot.y, distanceFromCamera}};
}

}  // namespace

void Canvas::OnEnable() {
    activeCanvases->push_back(this);
    UpdateTransform();
}
void Canvas::OnDisable() {
    std::erase(*activeCanvases, this);
}

Camera* Canvas::EventCamera() const {
    if (Canvas* above = Of(object->Parent())) return above->EventCamera();
    if (mode == CanvasMode::Overlay) return nullptr;
    return worldCamera ? worldCamera.Get() : Camera::Main();
}

Camera* Canvas::EventCameraOf(const SceneObject* object) {
    const Canvas* canvas = Of(object);
    return canvas ? canvas->EventCamera() : nullptr;
}

float Canvas::ScaleFactor() const {
    if (Canvas* above = Of(object->Parent())) return above->ScaleFactor();
    if (mode == CanvasMode::World) return 1;
    const Camera* camera = EventCamera();
    Vector2 pixels = camera ? camera->TargetSize() : Screen::Size();
    // Blending the logarithms treats twice as large and half as large alike. For 3840x1080 pixels
    // and a reference of 1920x1080 they are 1 and 0; a match of 0.5 gives 2^0.5, about 1.41.
    float byWidth = std::log2(std::max(pixels.x, 1.0f) / referenceSize.x);
    float byHeight = std::log2(std::max(pixels.y, 1.0f) / referenceSize.y);
    return std::exp2(byWidth + (byHeight - byWidth) * match);
}

void Canvas::UpdateTransform() {
    // The mode can change at any time, so a rectangle from an earlier mode has to be cleared here.
    if (mode == CanvasMode::World || !IsRoot()) return object->ClearRootRect();
    const Camera* camera = EventCamera();
    Vector2 pixels = camera ? camera->TargetSize() : Screen::Size();
    float factor = ScaleFactor();
    object->SetRootRect(pixels / factor, camera ? CameraTransform(object, camera, pixels, factor)
                                                : ScreenTransform(object, pixels, factor));
}

void Canvas::UpdateAllTransforms() {
    for (Canvas* canvas : *activeCanvases) canvas->UpdateTransform();
}

bool Canvas::IsDrawnByItsOrder() const {
    const Canvas* above = Of(object->Parent());
    // A nested canvas with order 0 is left to the one around it, and so is any whose canvas above
    // is disabled.
    return !above || (order != 0 && above->IsEnabled());
}

std::vector<Canvas*> Canvas::InOrder() {
    std::vector<Canvas*> canvases;
    for (Canvas* canvas : *activeCanvases)
        if (canvas->IsDrawnByItsOrder()) canvases.push_back(canvas);
    std::sort(canvases.begin(), canvases.end(), [](const Canvas* a, const Canvas* b) {
        return a->order != b->order ? a->order < b->order : IsBehind(a->object, b->object);
    });
    return canvases;
}

// Disabled canvases are found as well. The cast relies on the role, so no other class may take
// UIRole::Canvas.
Canvas* Canvas::Of(const SceneObject* object) {
    for (; object; object = object->Parent())
        for (Component* component : object->ComponentList())
            if (component->role == UIRole::Canvas) return static_cast<Canvas*>(component);
    return nullptr;
}

// One enabled group that says no is enough, however far up; a group further down can't allow it
// again.
bool CanvasGroup::IsInteractable(const SceneObject* object) {
    for (; object; object = object->Parent())
        for (Component* component : object->ComponentList())
            if (component->role == UIRole::CanvasGroup && component->IsEnabled() &&
                !static_cast<CanvasGroup*>(component)->interactable)
                return false;
    return true;
}
