#include "platform/ui/NearestControl.h"

#include <algorithm>
#include <cmath>

#include "platform/base/Screen.h"
#include "platform/ui/Button.h"
#include "platform/ui/FindHandler.h"
#include "platform/ui/ShownGraphics.h"

REGISTER_CLASS(FingerTarget)

namespace {

// How wide and high a touch target is at least, in millimetres. Less is enough on a ground that feels taps
// itself.
constexpr float comfortable = 9, enough = 7;

// A picture or text that takes taps.
struct NearPart : ShownGraphics::TapArea {
    SceneObject* owner;  // who feels them
};

SceneObject* OwnerOf(SceneObject* object) {
    return FindHandler<PointerDownHandler>(object);
}

bool FeelsTapsBeside(const SceneObject& owner) {
    const Selectable* control = owner.GetComponent<Selectable>();
    return control ? control->IsInteractable() : owner.GetComponent<FingerTarget>() != nullptr;
}

std::vector<NearPart> PartsNear(Vector2 point) {
    std::vector<NearPart> parts;
    for (const ShownGraphics::TapArea& area :
         ShownGraphics::TapAreasNear(point, comfortable / 2 * Screen::PixelsPerMillimetre()))
        if (SceneObject* owner = OwnerOf(area.object)) parts.push_back({area, owner});
    return parts;
}

Rect AreaOf(const SceneObject* owner, const std::vector<NearPart>& parts) {
    Rect area;
    for (const NearPart& part : parts)
        if (part.owner == owner) area = area == Rect() ? part.area : area.Union(part.area);
    return area;
}

bool IsInReach(const NearPart& part, const Rect& ownerArea, float wanted) {
    auto reach = [wanted](float length) {
        return std::max(1.0f, (wanted * Screen::PixelsPerMillimetre() - length) / 2);
    };
    // With all parts of its owner, but only as large as it is itself when it is rotated.
    float width = ownerArea.width - part.area.width + part.size.x;
    float height = ownerArea.height - part.area.height + part.size.y;
    return std::abs(part.way.x) <= reach(width) && std::abs(part.way.y) <= reach(height);
}

}  // namespace

SceneObject* NearestControl(Vector2 screenPoint, SceneObject* touched) {
    std::vector<NearPart> parts = PartsNear(screenPoint);
    const SceneObject* ground = OwnerOf(touched);
    Rect groundArea = AreaOf(ground, parts);
    SceneObject* nearest = nullptr;
    float least = INFINITY;
    for (const NearPart& part : parts) {
        if (part.owner == ground || !FeelsTapsBeside(*part.owner)) continue;
        Rect area = AreaOf(part.owner, parts);
        if (ground && !groundArea.Contains(area.Center())) continue;

        float distance = part.way.Length();
        if (distance >= least || !IsInReach(part, area, ground ? enough : comfortable)) continue;
        // Something may cover it.
        if (OwnerOf(ShownGraphics::FindTapTarget(part.nearest)) != part.owner) continue;
        nearest = part.object;
        least = distance;
    }
    return nearest;
}
