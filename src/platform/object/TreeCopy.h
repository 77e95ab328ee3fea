#pragma once

#include <functional>
#include <map>
#include <utility>
#include <vector>

#include "platform/object/SceneObject.h"

// A deep copy (clone) of an object with all its children, components and set fields; references into the tree
// point into the copy. It stands outside of any scene, and runs no hooks, until it is put somewhere.
class TreeCopy {
public:
    // Components of the source that become ones of a derived class.
    using DerivedClasses = std::map<const Component*, const ClassInfo*>;

    explicit TreeCopy(const SceneObject& source, DerivedClasses derived = {});

    SceneObject* Root() const { return root; }
    RefTarget* Of(const RefTarget* original) const;  // null when the original is not part of the tree

    // Below `parent` or into the active scene; `setUp` runs before the hooks.
    SceneObject* Put(SceneObject* parent, Placement placement,
                     const std::function<void(SceneObject&)>& setUp = {}) const;

private:
    SceneObject* CopyObjects(const SceneObject& source);
    void CopyFields(Component& to, Component& from) const;
    void CopyValue(const struct TypeInfo& type, void* to, const void* from) const;

    DerivedClasses derived;
    std::vector<std::pair<const RefTarget*, RefTarget*>> copies;  // by original; filled while `root` is made
    SceneObject* root;
};
