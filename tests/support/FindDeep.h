#pragma once

#include "platform/object/SceneObject.h"

// The first descendant of this name, parents first.
inline SceneObject* FindDeep(const SceneObject& object, std::string_view name) {
    for (SceneObject* child : object.ChildList()) {
        if (child->name == name) return child;
        if (SceneObject* found = FindDeep(*child, name)) return found;
    }
    return nullptr;
}
