/*
 * Keeps a list of the active graphics for each game and draws one layer of it from back to front.
 * OnEnable and OnDisable maintain the list, and DrawAll sorts it in place for the given camera
 * before it picks what to draw.
 */
#include "platform/draw/WorldGraphic.h"

#include "platform/base/PerGame.h"
#include "platform/draw/Camera.h"
#include "platform/object/HierarchyOrder.h"

REGISTER_CLASS(WorldGraphic)

static PerGame<std::vector<WorldGraphic*>> activeGraphics;

void WorldGraphic::OnEnable() {
    activeGraphics->push_back(this);
}
void WorldGraphic::OnDisable() {
    std::erase(*activeGraphics, this);
}

// Copies once and then returns the same copy. If another material is assigned later, the next call
// copies that one.
Material* WorldGraphic::OwnMaterial() {
    if (material && material != ownMaterial) material = ownMaterial = material->Copy();
    return material.get();
}

static bool IsInCanvas(const SceneObject* object) {
    for (; object; object = object->Parent())
        for (const Component* component : object->ComponentList())
            if (component->role == UIRole::Canvas) return true;
    return false;
}

void WorldGraphic::DrawAll(const Camera& camera, SortingLayer layer) {
    Matrix view = camera.WorldToTarget();
    // Order decides first, then the distance in the camera's view, then the hierarchy. Graphics at
    // equal depth thus keep a fixed order and don't flicker.
    auto isBelow = [&](const WorldGraphic* a, const WorldGraphic* b) {
        if (a->order != b->order) return a->order < b->order;
        float distanceA = view.Point(a->object->Position()).z,
              distanceB = view.Point(b->object->Position()).z;
        return distanceA != distanceB ? distanceA > distanceB : IsBehind(a->object, b->object);
    };
    // They stay sorted, as the order seldom changes from one frame to the next.
    std::vector<WorldGraphic*>& all = *activeGraphics;
    if (!std::is_sorted(all.begin(), all.end(), isBelow)) std::stable_sort(all.begin(), all.end(), isBelow);

    // Drawing from a separate list keeps the loop valid if a Draw enables or disables graphics,
    // which changes activeGraphics.
    std::vector<WorldGraphic*> found;
    for (WorldGraphic* graphic : all)
        if (graphic->layer == layer && !IsInCanvas(graphic->object)) found.push_back(graphic);
    for (WorldGraphic* graphic : found) graphic->Draw(view, 1);
}
