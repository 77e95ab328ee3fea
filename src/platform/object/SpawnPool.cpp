/*
 * Reuses copies of objects: Despawn turns a copy off, hangs it under the pool object and lists it
 * as waiting, and Spawn takes back one with the same original or else makes a new one. The
 * SpawnedCopy component on a copy remembers that original. An object without it can be despawned
 * too, but is not listed and so never handed out again.
 */
#include "platform/object/SpawnPool.h"

#include <algorithm>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/object/Component.h"
#include "platform/object/Scenes.h"
#include "platform/object/TreeCopy.h"

// Marks the copies, and knows whose copies they are.
class SpawnedCopy : public Component {
public:
    CLASS(SpawnedCopy, Component)
    Ref<SceneObject> original;
};
REGISTER_CLASS(SpawnedCopy)

namespace {

struct SpawnPoolState {
    Ref<SceneObject> pool;
    std::vector<Ref<SpawnedCopy>> waiting;
};
PerGame<SpawnPoolState> spawnPoolState;

SceneObject* MainPool() {
    if (!spawnPoolState->pool) {
        spawnPoolState->pool = SceneObject::Create("Main Pool");
        spawnPoolState->pool->KeepAcrossScenes();
    }
    return spawnPoolState->pool;
}

SceneObject* TakeWaiting(SceneObject* original) {
    auto& waiting = spawnPoolState->waiting;
    // Copies destroyed while waiting must go first, since the search looks into each entry.
    std::erase(waiting, nullptr);
    auto found = std::find_if(waiting.rbegin(), waiting.rend(),
                              [=](auto& copy) { return copy->original == original; });
    if (found == waiting.rend()) return nullptr;
    SceneObject* copy = (*found)->object;
    // The base of a reverse iterator is one place further on. For a copy at index 2, found.base()
    // is at 3 and that of the next one at 2, the element to erase.
    waiting.erase(std::next(found).base());
    return copy;
}

// Nobody will ask again for copies whose original is gone.
void DestroyUseless() {
    // Loops over a copy of the list, as hooks that Destroy runs may despawn something and so add
    // to it.
    for (const Ref<SpawnedCopy>& copy : std::vector(spawnPoolState->waiting))
        if (copy && !copy->original) copy->object->Destroy();
}

void SetTransform(SceneObject& object, const SpawnOptions& options) {
    object.SetLocalPosition(options.position);
    object.SetLocalRotation(options.rotation);
    object.SetLocalScale(options.scale);
    if (options.siblingIndex >= 0) object.SetSiblingIndex(options.siblingIndex);
}

}  // namespace

SceneObject* Spawn(SceneObject* original, const SpawnOptions& options) {
    if (!original) {
        Log::Error("Spawn was given null");
        return nullptr;
    }
    SceneObject* copy = TakeWaiting(original);
    if (copy) {
        if (options.parent)
            copy->SetParent(options.parent, Placement::KeepLocal);
        else
            Scenes::Move(copy, Scenes::Active());
        // Done while the copy is still inactive, so OnEnable finds it in its new place.
        SetTransform(*copy, options);
    } else {
        DestroyUseless();
        TreeCopy made(*original);
        copy = made.Root();
        copy->name += "(Clone)";
        copy->AddComponent<SpawnedCopy>()->original = original;
        auto setUp = [&](SceneObject& object) { SetTransform(object, options); };
        made.Put(options.parent, Placement::KeepLocal, setUp);
    }
    copy->SetActive(true);
    return copy;
}

void Despawn(SceneObject* copy) {
    SceneObject* pool = MainPool();
    if (!copy || copy->HasEnded() || (copy->Parent() == pool && !copy->IsActiveSelf())) return;
    // Turned off before it moves, so OnDisable still sees the old parent.
    copy->SetActive(false);
    if (copy->HasEnded()) return;  // a hook destroyed it
    copy->SetParent(pool, Placement::KeepLocal);
    if (auto spawned = copy->GetComponent<SpawnedCopy>()) spawnPoolState->waiting.push_back(spawned);
}
