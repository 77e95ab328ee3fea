/*
 * Shared base for dragging and zooming a picture inside a frame. Every frame Update calls the
 * subclass's UpdateCall, which can move the object with MoveTo, spread the movement over time with
 * Dampen and finally clamp it with KeepInFrame. Positions pass between screen, world and parent
 * space on the way.
 */
#include "hidden_object/level/PanZoomGesture.h"

#include <algorithm>
#include <cmath>

#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"

REGISTER_CLASS(PanZoomGesture)

void PanZoomGesture::Awake() {
    Use.requiredObject = object;
    Canvas* canvas = Canvas::Of(object);
    if (!FrameTransform && canvas) FrameTransform = canvas->object;
}

bool PanZoomGesture::IsBlocked() {
    return G::Tutorial().isTutorialRunning() || Gestures::IsBlocked();
}

Vector2 PanZoomGesture::ScreenPosition() const {
    return Vector2(ScreenPoint::FromWorld(Canvas::EventCameraOf(object), object->Position()));
}

void PanZoomGesture::MoveTo(Vector2 screenPoint) {
    Vector3 world;
    if (ScreenPoint::ToWorld(FrameTransform, screenPoint, Canvas::EventCameraOf(object), world))
        object->SetPosition(world);
}

void PanZoomGesture::KeepInFrame() {
    object->SetLocalPosition(Vector3(CalculateDragLimitPosition(*FrameTransform, *object)));
}

void PanZoomGesture::Dampen(Vector3 former) {
    // Unfinished movement carries over. At damping 10 and a 0.1 s frame the share is 1 - e^-1,
    // about 0.63, so 0.37 of it waits. A negative damping gives share 1 and leaves nothing.
    remaining += object->LocalPosition() - former;
    float share = damping < 0 ? 1 : 1 - std::exp(-damping * float(Time::RealDelta()));
    object->SetLocalPosition(former + remaining * share);
    remaining = remaining * (1 - share);
}

Vector2 PanZoomGesture::CalculateDragLimitPosition(const SceneObject& boundingRect,
                                                   const SceneObject& target) {
    // Both as the picture's parent sees them, which may be scaled to fit the screen.
    Vector3 corners[4];
    boundingRect.GetWorldCorners(corners);
    const SceneObject& parent = *target.Parent();
    Vector2 frame(parent.ToLocal(corners[2]) - parent.ToLocal(corners[0]));
    Vector2 room = (target.Size() * Vector2(target.LocalScale()) - frame) / 2;
    // A picture 1000 wide at scale 2 in a frame of 1200 has room 400 either way. A smaller picture
    // gets 0, since clamp needs its lower bound not above the upper.
    room = {std::max(room.x, 0.0f), std::max(room.y, 0.0f)};
    Vector3 position = target.LocalPosition();
    return {std::clamp(position.x, -room.x, room.x), std::clamp(position.y, -room.y, room.y)};
}
