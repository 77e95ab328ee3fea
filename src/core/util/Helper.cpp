/*
 * Mostly stateless helpers for geometry, object colours and path names. The conversions to the
 * world and the canvas fall back on the main camera and still return a value when there is none.
 * The random colours all end in the overload that takes a list, which is where an empty choice
 * becomes None.
 */
#include "core/util/Helper.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <numeric>

#include "core/util/ListUtil.h"
#include "platform/base/Angle.h"
#include "platform/draw/Camera.h"
#include "platform/text/Utf8.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/EventSystem.h"

int Helper::LevenshteinDistance(std::string_view s, std::string_view t) {
    std::u32string other;
    // Decoded up front, so that a character of several bytes counts as one edit.
    for (size_t at = 0; at < t.size();) other += Utf8::Next(t, at);

    std::vector<int> distances(other.size() + 1);  // from what was read of `s` to each beginning of `t`
    std::iota(distances.begin(), distances.end(), 0);
    for (size_t at = 0; at < s.size();) {
        char32_t character = Utf8::Next(s, at);
        // One row serves for the whole table: `diagonal` keeps the value of the row before that is
        // about to be overwritten. For "ab" and "b" the row goes from 0 1 to 1 1 after "a" and to
        // 2 1 after "b", so the distance is 1.
        int diagonal = distances[0]++;
        for (size_t i = 0; i < other.size(); ++i) {
            int replaced = diagonal + (other[i] != character);
            diagonal = distances[i + 1];
            distances[i + 1] = std::min({replaced, distances[i] + 1, distances[i + 1] + 1});
        }
    }
    return distances.back();
}

std::string Helper::ExtractChapterName(std::string_view path) {
    return std::filesystem::path(path).stem().string();
}

std::string Helper::ExtractFolderName(std::string_view path) {
    // "a/b/c.txt" gives "a/b"; a path without "/" gives the empty text.
    size_t end = path.rfind('/');
    return std::string(path.substr(0, end == path.npos ? 0 : end));
}

Color Helper::GetColorByType(ObjectColorType type) {
    switch (type) {
        case ObjectColorType::Cyan: return COLOR_CYAN;
        case ObjectColorType::Magenta: return COLOR_MAGENTA;
        case ObjectColorType::Yellow: return COLOR_YELLOW;
        default: return COLOR_WHITE;
    }
}

ObjectColorType Helper::GetRandomColor() {
    return GetRandomAvailableColor(true, true, true);
}

ObjectColorType Helper::GetRandomAvailableColor(const std::vector<ObjectColorType>& colors) {
    return colors.empty() ? ObjectColorType::None : ListUtil::PickRandom(colors);
}

ObjectColorType Helper::GetRandomAvailableColor(bool blue, bool red, bool yellow) {
    std::vector<ObjectColorType> colors;
    if (blue) colors.push_back(ObjectColorType::Cyan);
    if (red) colors.push_back(ObjectColorType::Magenta);
    if (yellow) colors.push_back(ObjectColorType::Yellow);
    return GetRandomAvailableColor(colors);
}

Vector3 Helper::GetWorldPoint(Vector3 screenPoint, float newZ) {
    // KeepDepth is a marker compared exactly, so that any ordinary depth, 0 included, can be asked
    // for.
    if (newZ != KeepDepth) screenPoint.z = newZ;
    Camera* camera = Camera::Main();
    // Without a main camera the screen point itself comes back, with `newZ` already set.
    return camera ? camera->ScreenToWorld(screenPoint) : screenPoint;
}

Rect Helper::GetWorldRect(const SceneObject& rect) {
    Vector3 corners[4];
    rect.GetWorldCorners(corners);
    // The size is the object's own times its scale in the world, so a rotation changes only where
    // corner 0 lies, not the width and height.
    Vector2 size = rect.Size() * Vector2(rect.WorldScale());
    return {corners[0].x, corners[0].y, size.x, size.y};
}

Vector3 Helper::WorldToCanvasPosition(const Canvas& canvas, Vector3 world, const Camera* camera) {
    if (!camera) camera = Camera::Main();
    return camera ? ViewportToCanvasPosition(canvas, camera->WorldToViewport(world)) : Vector3();
}

Vector3 Helper::ViewportToCanvasPosition(const Canvas& canvas, Vector3 viewport) {
    return ScreenPoint::ViewportToCanvas(viewport, canvas.object->Size());
}

void Helper::CopyRectTransformSize(const SceneObject& from, SceneObject& to) {
    to.SetAnchors(from.AnchorMin(), from.AnchorMax());
    to.SetPivot(from.Pivot());
    to.SetAnchoredPosition(from.AnchoredPosition());
    to.SetSizeDelta(from.SizeDelta());
}

bool Helper::SimulateClick(SceneObject* object) {
    return EventSystem::Click(object);
}

float Helper::AngleBetweenVector2(Vector2 a, Vector2 b) {
    Vector2 direction = b - a;
    // Points that coincide have no direction, and dividing by their length would give NaN.
    if (direction.Length() < 1e-15f) return 0;
    // Rounding can push the quotient just past 1, where acos gives NaN. As acos only covers 0 to
    // 180, the sign comes from y: from (0, 0) to (0, -2) it gives 90, returned as -90.
    float degrees = std::acos(std::clamp(direction.x / direction.Length(), -1.f, 1.f)) * DegreesPerRadian;
    return b.y < a.y ? -degrees : degrees;
}
