#pragma once

#include <map>

#include "core/engine/Singletons.h"

// Effects that can be asked for without knowing their names.
ENUM(VFX, Firework_purple, Firework_red, Firework_blue, Firework_yellow_loop)

// Plays effects by name, from its own list or from content/templates/Prefabs/VFX. They end by themselves and
// are pooled.
class VFXManager : public SingletonPrefab<VFXManager> {
public:
    CLASS(VFXManager, Component)
    FIELDS(VFXList, VFXCanvas)

    // Below VFXCanvas unless there is a parent; the position counts from there. Unknown names show nothing.
    void ShowVFX(const std::string& VFXName, Vector3 targetPosition);
    void ShowVFX(const std::string& VFXName, SceneObject* parentTransform, Vector3 targetPosition);
    void ShowVFX(VFX vfx, Vector3 targetPosition);
    void ShowVFX(VFX vfx, SceneObject* parentTransform, Vector3 targetPosition);

    std::vector<Ref<SceneObject>> VFXList;  // templates
    Ref<SceneObject> VFXCanvas;

private:
    SceneObject* FindTemplate(const std::string& VFXName);

    std::map<std::string, Ref<SceneObject>> _effectDict;
    std::map<std::string, std::shared_ptr<Template>> loadedEffects;  // those that are not in the list
    bool loaded = false;
};

namespace G {
::VFXManager* VFXManager();  // null while the game quits
}
