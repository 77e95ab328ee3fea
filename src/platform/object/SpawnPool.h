#pragma once

#include "platform/object/Template.h"

// One object pool for all templates. A spawned copy is active, so OnEnable runs at every spawn; a despawned
// one waits inactive under the object "Main Pool", which survives scene changes.
struct SpawnOptions {
    SceneObject* parent = nullptr;
    Vector3 position;  // local when there is a parent
    Vector3 rotation;
    Vector3 scale{1, 1, 1};
    int siblingIndex = -1;  // last
};

SceneObject* Spawn(SceneObject* original, const SpawnOptions& options = {});
// Does nothing for null, and for what is despawned already.
void Despawn(SceneObject* copy);
