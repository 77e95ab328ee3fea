#pragma once

#include <algorithm>

#include "platform/ui/Pointer.h"

// Who gets a pointer event: the first object, from this one upward, with a handler of its kind.
template <class Handler>
SceneObject* FindHandler(SceneObject* object) {
    auto handles = [](Component* component) {
        return component->IsActiveAndEnabled() && dynamic_cast<Handler*>(component);
    };
    while (object && std::ranges::none_of(object->ComponentList(), handles)) object = object->Parent();
    return object;
}
