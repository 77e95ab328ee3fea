/*
 * Reads the touches each frame and changes the scale and position of its object. One finger drags
 * an enlarged picture or restores it with a second tap; two moving fingers scale it by a fixed
 * step. Drags and pinches both end in checkDragPosition, which keeps the position within bounds. A
 * pinch counts as going on until no touch is left, so the blocking layer stays while one finger
 * still rests.
 */
#include "ui/widgets/PinchZoom.h"

#include <algorithm>

#include "core/engine/CDebug.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/EventSystem.h"

REGISTER_CLASS(PinchZoom)

void PinchZoom::Start() {
    originalPos = object->AnchoredPosition();
}

void PinchZoom::Update() {
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.empty()) return EndPinch();

    const Touch& first = touches[0];
    if (touches.size() == 1) {
        bool isSecondTap = first.phase == TouchPhase::Began && first.tapCount == 2;
        if (isSecondTap) Restore();
        // The scale factor turns the movement into canvas units: 30 at a factor of 2 moves the
        // picture by 15.
        if (first.phase == TouchPhase::Moved && IsEnlarged())
            checkDragPosition(object->AnchoredPosition() +
                              first.movement / Canvas::Of(object)->ScaleFactor());
    } else if (touches.size() == 2) {
        const Touch& second = touches[1];
        if (first.phase == TouchPhase::Moved && second.phase == TouchPhase::Moved) Pinch(first, second);
    }
}

bool PinchZoom::IsEnlarged() const {
    Vector3 scale = object->LocalScale();
    return scale.x > MIN_SCALE || scale.y > MIN_SCALE;
}

void PinchZoom::Restore() {
    object->SetLocalScale({1, 1, 1});
    object->SetAnchoredPosition(originalPos);
}

// The picture covers the canvas at any scale, so its edges stay outside.
void PinchZoom::checkDragPosition(Vector2 position) {
    Vector2 canvas = Canvas::Of(object)->object->Size();
    Vector3 scale = object->LocalScale();
    // A canvas 1000 wide at scale 2 leaves 500 to either side, so 700 becomes 500. At scale 1
    // there is no room and the position becomes 0.
    Vector2 room{canvas.x / 2 * (scale.x - 1), canvas.y / 2 * (scale.y - 1)};
    // std::clamp would be undefined for a scale below 1, where the room is negative and the bounds
    // change sides.
    position = {std::max(std::min(position.x, room.x), -room.x),
                std::max(std::min(position.y, room.y), -room.y)};
    object->SetAnchoredPosition(position);
    CDebug::Log("scale ", scale.x, " pos x ", position.x, " half ", canvas.x / 2);
}

void PinchZoom::Pinch(const Touch& first, const Touch& second) {
    if (!_isPinch) BeginPinch();
    float distance = (first.position - second.position).Length();
    // Taking off the movement gives the former positions. Fingers now at 100 and 300 that moved by
    // -10 and 10 were 180 apart and are now 200, so the picture grows.
    float before = ((first.position - first.movement) - (second.position - second.movement)).Length();
    if (distance == before) return;

    Vector3 scale = object->LocalScale();
    // Only the direction counts, not how far the fingers went: with the default step, scale 1
    // becomes 1.07.
    float change = distance > before ? scale_factor : -scale_factor;
    object->SetLocalScale({std::clamp(scale.x + change, MIN_SCALE, MAXSCALE),
                           std::clamp(scale.y + change, MIN_SCALE, MAXSCALE), 1});
    checkDragPosition(object->AnchoredPosition());  // a smaller picture has less room
}

void PinchZoom::BeginPinch() {
    _isPinch = true;
    EventSystem::SetSelected(nullptr);
    if (touchBlockLayer) touchBlockLayer->SetActive(true);
}

void PinchZoom::EndPinch() {
    // Update calls this in every frame without touches, so it must do nothing when no pinch was
    // begun.
    if (!_isPinch) return;
    _isPinch = false;
    if (touchBlockLayer) touchBlockLayer->SetActive(false);
}
