#include "platform/ui/NearestControl.h"

#include <algorithm>
#include <cmath>

#include "platform/base/Screen.h"
#include "platform/ui/Button.h"
#include "platform/ui/FindHandler.h"
#include "platform/ui/ShownGraphics.h"

namespace {

// How wide and high a touch target is at least, in millimetres. Less is enough on a ground that feels taps
// itself.
constexpr float comfortable = 9, enough = 7;

// A picture or text that takes taps.
struct NearPart {
    SceneObject* object;
    Rect area;
    SceneObject* owner;  // who feels them
};

SceneObject* OwnerOf(SceneObject* object) {
    return FindHandler<PointerDownHandler>(object);
}

std::vector<NearPart> PartsNear(Vector2 point) {
    std::vector<NearPart> parts;
    for (auto [object, area] :
         ShownGraphics::TapAreasNear(point, comfortable / 2 * Screen::PixelsPerMillimetre()))
        if (SceneObject* owner = OwnerOf(object)) parts.push_back({object, area, owner});
    return parts;
}

Rect AreaOf(const SceneObject* owner, const std::vector<NearPart>& parts) {
    Rect area;
    for (const NearPart& part : parts)
        if (part.owner == owner) area = area == Rect() ? part.area : area.Union(part.area);
    return area;
}

// Just within the rectangle
Vector2 NearestPoint(const Rect& area, Vector2 point) {
    auto within = [](float x, float from, float length) {
        return length > 1 ? std::clamp(x, from + 0.5f, from + length - 0.5f) : from + length / 2;
    };
    return {within(point.x, area.x, area.width), within(point.y, area.y, area.height)};
}

bool IsInReach(const Rect& area, Vector2 way, float wanted) {
    auto reach = [wanted](float length) {
        return std::max(1.0f, (wanted * Screen::PixelsPerMillimetre() - length) / 2);
    };
    return std::abs(way.x) <= reach(area.width) && std::abs(way.y) <= reach(area.height);
}

}  // namespace

SceneObject* NearestControl(Vector2 screenPoint, SceneObject* touched) {
    std::vector<NearPart> parts = PartsNear(screenPoint);
    const SceneObject* ground = OwnerOf(touched);
    Rect groundArea = AreaOf(ground, parts);
    SceneObject* nearest = nullptr;
    float least = INFINITY;
    for (const NearPart& part : parts) {
        const Selectable* control = part.owner->GetComponent<Selectable>();
        if (part.owner == ground || !control || !control->IsInteractable()) continue;
        Rect area = AreaOf(part.owner, parts);
        if (ground && !groundArea.Contains(area.Center())) continue;

        Vector2 point = NearestPoint(part.area, screenPoint), way = point - screenPoint;
        if (way.Length() >= least || !IsInReach(area, way, ground ? enough : comfortable)) continue;
        if (OwnerOf(ShownGraphics::FindTapTarget(point)) != part.owner) continue;  // something covers it
        nearest = part.object;
        least = way.Length();
    }
    return nearest;
}
