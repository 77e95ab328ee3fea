/*
 * Searches the active scene at a fixed interval while enabled, and destroys components of the
 * target's class that sit on other objects, or those objects whole. Disabling it stops the
 * routine.
 */
#include "hidden_object/level/authoring/RemoveRedundantComponents.h"

#include "platform/object/Scenes.h"

REGISTER_CLASS(RemoveRedundantComponents)

Routine RemoveRedundantComponents::UpdateRoutine() {
    while (true) {
        RemoveOthers();
        co_await WaitReal(Seconds(UpdateRate));
    }
}

void RemoveRedundantComponents::RemoveOthers() const {
    if (!TargetComponent) return;
    // Collected first and destroyed afterwards, so that the hierarchy does not change while it is
    // being visited.
    std::vector<Ref<Component>> others;
    for (SceneObject* root : Scenes::Active()->Roots())
        root->Visit(Inactive::Include, [&](SceneObject& owner) {
            if (&owner == TargetComponent->object) return;
            for (Component* other : owner.GetComponents(TargetComponent->GetClass())) others.push_back(other);
        });
    // One may have gone with another's object.
    for (const Ref<Component>& other : others) {
        if (!other) continue;
        if (RemoveOwnerObject)
            other->object->Destroy();
        else
            other->Destroy();
    }
}
