/*
 * Lifts the deeper object to the depth of the other, then both in step until they share a parent,
 * where their places among the siblings decide. Objects under different roots are compared by
 * their roots, and roots of different scenes by the order of Scenes::All.
 */
#include "platform/object/HierarchyOrder.h"

#include <algorithm>

#include "platform/object/Scenes.h"

namespace {

int Depth(const SceneObject* object) {
    int depth = 0;
    while ((object = object->Parent())) ++depth;
    return depth;
}

template <class List, class Item>
auto IndexIn(const List& list, const Item* item) {
    return std::find(list.begin(), list.end(), item) - list.begin();
}

bool IsRootBehind(const SceneObject* a, const SceneObject* b) {
    if (a->GetScene() != b->GetScene()) {
        auto scenes = Scenes::All();
        return IndexIn(scenes, a->GetScene()) < IndexIn(scenes, b->GetScene());
    }
    // Two roots without a scene have no order, so neither is behind the other.
    if (!a->GetScene()) return false;
    auto roots = a->GetScene()->Roots();
    return IndexIn(roots, a) < IndexIn(roots, b);
}

}  // namespace

bool IsBehind(const SceneObject* a, const SceneObject* b) {
    int depthA = Depth(a), depthB = Depth(b);
    for (int i = depthB; i < depthA; ++i) a = a->Parent();
    for (int i = depthA; i < depthB; ++i) b = b->Parent();
    // Now one was above the other, or both are the same: depths 1 and 3 give true, 3 and 1 or 2
    // and 2 false.
    if (a == b) return depthA < depthB;

    while (a->Parent() != b->Parent()) {
        a = a->Parent();
        b = b->Parent();
    }
    if (!a->Parent()) return IsRootBehind(a, b);
    const auto& siblings = a->Parent()->ChildList();
    return IndexIn(siblings, a) < IndexIn(siblings, b);
}
