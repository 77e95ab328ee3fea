#include "platform/object/SendByName.h"

#include "platform/object/Component.h"

bool SendByName(std::string_view objectName, std::string_view method, const Variant& argument,
                const std::function<bool()>& goesOn) {
    // Remembered as Refs, since any of the calls may destroy the ones that follow.
    std::vector<Ref<Component>> receivers;
    for (SceneObject* object : SceneObject::FindAll(objectName))
        for (Component* component : object->Components()) receivers.push_back(component);
    bool isHeard = false;
    for (const Ref<Component>& receiver : receivers) {
        if (goesOn && !goesOn()) break;
        if (receiver) TryRun(method, [&] { isHeard |= CallByName(*receiver, method, argument); });
    }
    return isHeard;
}
