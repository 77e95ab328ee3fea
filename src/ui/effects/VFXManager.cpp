/*
 * Every ShowVFX ends in the one that takes a name and a parent. That one asks FindTemplate for the
 * original and spawns a copy with the original's own rotation and scale. Listed effects come
 * before loaded ones.
 */
#include "ui/effects/VFXManager.h"

#include "platform/object/SpawnPool.h"

REGISTER_CLASS(VFXManager)

VFXManager* G::VFXManager() {
    return ::VFXManager::Instance();
}

void VFXManager::ShowVFX(const std::string& VFXName, Vector3 targetPosition) {
    ShowVFX(VFXName, VFXCanvas, targetPosition);
}
void VFXManager::ShowVFX(VFX vfx, Vector3 targetPosition) {
    // The enum's value names are the template names, so the two must be renamed together.
    ShowVFX(EnumName(vfx), targetPosition);
}
void VFXManager::ShowVFX(VFX vfx, SceneObject* parentTransform, Vector3 targetPosition) {
    ShowVFX(EnumName(vfx), parentTransform, targetPosition);
}

void VFXManager::ShowVFX(const std::string& VFXName, SceneObject* parentTransform, Vector3 targetPosition) {
    SceneObject* original = FindTemplate(VFXName);
    if (!original) return;
    Spawn(original, {parentTransform, targetPosition, original->LocalRotation(), original->LocalScale()});
}

SceneObject* VFXManager::FindTemplate(const std::string& VFXName) {
    // Fills the dictionary at the first search only; later changes to VFXList are not seen. Of two
    // effects with the same name the last one counts.
    if (!std::exchange(loaded, true))
        for (const Ref<SceneObject>& effect : VFXList)
            if (effect) _effectDict[effect->name] = effect;

    auto known = _effectDict.find(VFXName);
    // A listed effect that no longer exists is looked for among the loaded ones.
    if (known != _effectDict.end() && known->second) return known->second;

    // Kept, because copies of a template are only used again while it lives.
    std::shared_ptr<Template>& found = loadedEffects[VFXName];
    // A failed load leaves null in the map, so the next request tries again.
    if (!found) found = Template::Load("Prefabs/VFX/" + VFXName);
    return found ? found->Root() : nullptr;
}
