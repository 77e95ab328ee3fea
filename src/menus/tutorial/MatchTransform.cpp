/*
 * Carries places from one canvas to another by way of the screen: out with the target's camera,
 * back in with the container's. MatchTransform sends three points of the model along this path and
 * derives rotation and scale from them.
 */
#include "menus/tutorial/MatchTransform.h"

#include <cmath>

#include "platform/base/Angle.h"
#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"

static Vector2 PointSeenFrom(const SceneObject& container, const SceneObject& target, Vector2 localPoint) {
    const Camera* camera = Canvas::EventCameraOf(&target);
    Vector2 screen(ScreenPoint::FromWorld(camera, target.ToWorld(localPoint)));
    Vector2 local;
    ScreenPoint::ToLocal(&container, screen, Canvas::EventCameraOf(&container), local);
    return local;
}

Vector2 SeenFrom(const SceneObject& container, const SceneObject& target, Vector2 part) {
    // With pivot (0.5, 0.5) and size (200, 100), part (0, 0) becomes (-100, -50), measured from
    // the pivot.
    return PointSeenFrom(container, target, (part - target.Pivot()) * target.Size());
}

void MatchTransform(SceneObject& object, const SceneObject& model) {
    const SceneObject& container = *object.Parent();
    constexpr float length = 100;  // longer than a unit, as screen points are not that exact
    Vector2 pivot = PointSeenFrom(container, model, {});
    Vector2 right = (PointSeenFrom(container, model, {length, 0}) - pivot) / length;
    Vector2 up = (PointSeenFrom(container, model, {0, length}) - pivot) / length;
    float width = right.Length();

    object.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    object.SetPivot(model.Pivot());
    object.SetSizeDelta(model.Size());
    object.SetLocalPosition(pivot);
    object.SetLocalRotation({0, 0, std::atan2(right.y, right.x) * DegreesPerRadian});
    // The cross product divided by the width is the height scale, negative for a mirrored model:
    // right (2, 0) and up (0, -3) give 2 and -3. A width of 0 would divide by zero, so the height
    // becomes 0 too.
    object.SetLocalScale({width, width > 0 ? (right.x * up.y - right.y * up.x) / width : 0, 1});
}
