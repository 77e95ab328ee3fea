/*
 * Keeps the active cameras and converts points between the world, target pixels and the 0..1
 * viewport. The camera conversions rest on the one matrix from WorldToTarget, which ScreenToWorld
 * inverts, so a change there moves them together. ScreenPoint builds on them: IsInside asks
 * ToLocal, which asks ToWorld where the screen point meets the rectangle's plane.
 */
#include "platform/draw/Camera.h"

#include <algorithm>
#include <cmath>

#include "platform/base/PerGame.h"
#include "platform/base/Screen.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(Camera)

static PerGame<std::vector<Camera*>> activeCameras;

void Camera::OnEnable() {
    activeCameras->push_back(this);
}
void Camera::OnDisable() {
    std::erase(*activeCameras, this);
}

std::vector<Camera*> Camera::All() {
    // Sorting a copy leaves the shared list in the order of enabling, whose front Main falls back
    // on.
    std::vector<Camera*> cameras = *activeCameras;
    std::stable_sort(cameras.begin(), cameras.end(), [](auto a, auto b) { return a->order < b->order; });
    return cameras;
}

Camera* Camera::Main() {
    for (Camera* camera : *activeCameras)
        if (camera->object->tag == "MainCamera") return camera;
    return activeCameras->empty() ? nullptr : activeCameras->front();
}

Vector2 Camera::TargetSize() const {
    return target ? Vector2{float(target->Width()), float(target->Height())} : Screen::Size();
}

Matrix Camera::WorldToTarget() const {
    Vector2 size = TargetSize();
    // Pixels for one world unit: a target 1080 high and a size of 540 give 1. The lower limit
    // prevents a division by zero.
    float scale = size.y / 2 / std::max(orthographicSize, 1e-6f);
    // The camera's own scale does not count.
    Matrix toWorld = object->LocalToWorld();
    for (Vector3* axis : {&toWorld.x, &toWorld.y, &toWorld.z})
        if (float length = axis->Length()) *axis = *axis / length;
    // Into camera space first, then to pixels, so that the camera's own position lands in the
    // middle of the target. z stays in world units.
    return Matrix{{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, size / 2} * toWorld.Inverse();
}

Vector3 Camera::WorldToScreen(Vector3 world) const {
    return WorldToTarget().Point(world);
}
Vector3 Camera::ScreenToWorld(Vector3 screen) const {
    return WorldToTarget().Inverse().Point(screen);
}
Vector3 Camera::WorldToViewport(Vector3 world) const {
    Vector3 screen = WorldToScreen(world);
    Vector2 size = TargetSize();
    return {screen.x / size.x, screen.y / size.y, screen.z};
}

void Camera::DrawFront() const {
    if (!front.texture) return;
    Vector2 size = TargetSize();
    Vector2 picture{float(front.texture->Width()), float(front.texture->Height())};
    float x = size.x / picture.x, y = size.y / picture.y;
    // A picture of 1280 x 960 on 1920 x 1080 gives 1.5 and 1.125: Inside makes it 1440 x 1080 with
    // 240 free on either side, Outside 1920 x 1440.
    picture = picture * (front.fit == PictureFit::Inside ? std::min(x, y) : std::max(x, y));
    Vector2 corner = (size - picture) / 2;
    Renderer::DrawTexture(front.texture.get(), {}, {corner.x, corner.y, picture.x, picture.y}, Color::White);
}

// ---- Screen points

Vector3 ScreenPoint::FromWorld(const Camera* camera, Vector3 world) {
    return camera ? camera->WorldToScreen(world) : world;
}

Vector3 ScreenPoint::ViewportToCanvas(Vector3 viewport, Vector2 canvasSize) {
    return {(viewport.x - 0.5f) * canvasSize.x, (viewport.y - 0.5f) * canvasSize.y, 0};
}

bool ScreenPoint::ToLocal(const SceneObject* rect, Vector2 screen, const Camera* camera, Vector2& local) {
    Vector3 world;
    if (!ToWorld(rect, screen, camera, world)) return false;
    local = Vector2(rect->ToLocal(world));
    return true;
}

bool ScreenPoint::ToWorld(const SceneObject* rect, Vector2 screen, const Camera* camera, Vector3& world) {
    if (!rect) return false;
    // The ray through the point, and where it meets the plane that the rectangle lies in.
    Vector3 start = camera ? camera->ScreenToWorld({screen.x, screen.y, 0}) : Vector3(screen);
    Vector3 direction = camera ? camera->ScreenToWorld({screen.x, screen.y, 1}) - start : Vector3{0, 0, 1};
    const Matrix& transform = rect->LocalToWorld();
    Vector3 normal = Cross(transform.x, transform.y);
    float steepness = Dot(normal, direction);
    // Measured against the normal's length, so that the rectangle's scale does not matter.
    if (std::abs(steepness) <= 1e-6f * normal.Length())
        return false;  // seen from its edge, or without any size

    // The quotient is how many times `direction` leads from `start` to the plane; it may be
    // negative, so a plane behind the start is met too.
    world = start + direction * (Dot(normal, transform.origin - start) / steepness);
    return true;
}

bool ScreenPoint::IsInside(const SceneObject* rect, Vector2 screen, const Camera* camera) {
    Vector2 local;
    return ToLocal(rect, screen, camera, local) && rect->LocalRect().Contains(local);
}
