/*
 * Keeps a list of the enabled boxes and finds those under a screen point, testing each in its
 * object's own space and sorting the hits by their depth from the camera.
 */
#include "platform/ui/BoxCollider.h"

#include <algorithm>
#include <cmath>

#include "platform/base/PerGame.h"
#include "platform/draw/Camera.h"
#include "platform/object/HierarchyOrder.h"

REGISTER_CLASS(BoxCollider)

static PerGame<std::vector<BoxCollider*>> activeBoxes;

void BoxCollider::OnEnable() {
    activeBoxes->push_back(this);
}
void BoxCollider::OnDisable() {
    std::erase(*activeBoxes, this);
}

std::vector<BoxCollider*> BoxCollider::AllUnder(Vector2 screenPoint, const Camera* camera) {
    struct Hit {
        BoxCollider* box;
        float distance;
    };
    std::vector<Hit> hits;
    if (!camera) camera = Camera::Main();
    if (!camera) return {};

    for (BoxCollider* box : *activeBoxes) {
        Vector2 local;
        if (!ScreenPoint::ToLocal(box->object, screenPoint, camera, local)) continue;
        Vector2 d = local - box->offset;
        // Twice the distance from the middle is compared with the full size: a width of 2 reaches
        // to 1 on either side, edges included.
        if (std::abs(d.x) * 2 > box->size.x || std::abs(d.y) * 2 > box->size.y) continue;
        hits.push_back({box, camera->WorldToScreen(box->object->Position()).z});
    }
    // At equal depth the arguments are swapped, so that the one in front in the hierarchy comes
    // first.
    std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) {
        return a.distance != b.distance ? a.distance < b.distance : IsBehind(b.box->object, a.box->object);
    });

    std::vector<BoxCollider*> boxes;
    for (const Hit& hit : hits) boxes.push_back(hit.box);
    return boxes;
}
