#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/util/ObjectColorType.h"
#include "platform/base/Color.h"
#include "platform/base/Vector.h"

class Camera;
class Canvas;
class SceneObject;

// Positions on the screen and in the world, the colours of objects, and names in paths.
class Helper {
public:
    // The edit distance: how many characters must be inserted, deleted or replaced to make `t` of `s`.
    // Searches take names with a small one, so that the player may mistype.
    static int LevenshteinDistance(std::string_view s, std::string_view t);
    static std::string ExtractChapterName(std::string_view path);  // the file's name without its extension
    static std::string ExtractFolderName(std::string_view path);   // up to the last "/"

    static constexpr Color COLOR_WHITE{1, 1, 1}, COLOR_GREY{0.75f, 0.75f, 0.75f},
        COLOR_ITEM_DRONE_LOCKED{0.72265625f, 0.859375f, 0.9453125f}, COLOR_CYAN{0, 1, 1},
        COLOR_YELLOW{1, 0.75f, 0}, COLOR_MAGENTA{0.95f, 0.25f, 0.25f};
    static Color GetColorByType(ObjectColorType type);
    static ObjectColorType GetRandomColor();
    // One of the list, or of those that are true; None when there is none.
    static ObjectColorType GetRandomAvailableColor(const std::vector<ObjectColorType>& colors);
    static ObjectColorType GetRandomAvailableColor(bool blue, bool red, bool yellow);

    static constexpr float KeepDepth = -67890;
    // Through the main camera, at the distance `newZ` from it.
    static Vector3 GetWorldPoint(Vector3 screenPoint, float newZ = KeepDepth);
    static Rect GetWorldRect(const SceneObject& rect);
    // From the middle of the canvas. Through the main camera when none is given.
    static Vector3 WorldToCanvasPosition(const Canvas& canvas, Vector3 world, const Camera* camera = nullptr);
    static Vector3 ViewportToCanvasPosition(const Canvas& canvas, Vector3 viewport);  // 0..1
    static void CopyRectTransformSize(const SceneObject& from, SceneObject& to);
    static bool SimulateClick(SceneObject* object);          // false when nothing on it takes clicks
    static float AngleBetweenVector2(Vector2 a, Vector2 b);  // from a to b: 0 is right, 90 is up
};
