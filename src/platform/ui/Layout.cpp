#include "platform/ui/Layout.h"

#include <algorithm>
#include <utility>

#include "platform/base/PerGame.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/LayoutGroup.h"

namespace {

struct LayoutState {
    std::vector<Ref<SceneObject>> dirty;
    bool isWorking = false;  // its own changes make nothing dirty
};
PerGame<LayoutState> layoutState;

[[maybe_unused]] const bool isListening = [] {
    SceneObject::onLayoutChange = [](SceneObject& object) { Layout::MarkDirty(&object); };
    return true;
}();

float Part(Vector2 size, Axis axis) {
    return axis == Axis::Horizontal ? size.x : size.y;
}

// The outermost object whose arrangement may depend on this one.
SceneObject* RootOf(SceneObject* object) {
    while (object->Parent() && LayoutParts(object->Parent()).group) object = object->Parent();
    return object;
}

void LayOut(SceneObject* object, Axis axis) {
    LayoutParts parts(object);
    if (parts.fitter && parts.fitter->Fits(axis)) {
        Vector2 size = object->Size();
        (axis == Axis::Horizontal ? size.x : size.y) = Layout::PreferredLength(object, axis);
        if (size != object->Size()) object->SetSize(size);
    }
    if (parts.group) parts.group->Arrange(axis);
    for (SceneObject* child : object->ChildList())
        if (child->IsActiveSelf()) LayOut(child, axis);
}

void LayOutAll(SceneObject* root) {
    bool wasWorking = std::exchange(layoutState->isWorking, true);
    TryRun("layout of " + root->name, [&] {
        LayOut(root, Axis::Horizontal);
        LayOut(root, Axis::Vertical);
    });
    layoutState->isWorking = wasWorking;
}

// The dirty trees, each once, without those that lie within another one.
std::vector<SceneObject*> TakeDirtyRoots() {
    std::vector<SceneObject*> roots;
    for (const Ref<SceneObject>& object : std::exchange(layoutState->dirty, {}))
        if (object) roots.push_back(RootOf(object));
    std::sort(roots.begin(), roots.end());
    roots.erase(std::unique(roots.begin(), roots.end()), roots.end());

    std::vector<SceneObject*> outermost;
    for (SceneObject* root : roots) {
        SceneObject* above = root->Parent();
        while (above && !std::binary_search(roots.begin(), roots.end(), above)) above = above->Parent();
        if (!above && root->IsActive()) outermost.push_back(root);
    }
    return outermost;
}

}  // namespace

LayoutParts::LayoutParts(const SceneObject* object) {
    for (Component* component : object->ComponentList()) {
        if (!component->IsEnabled()) continue;
        if (component->role == UIRole::LayoutGroup) group = static_cast<LayoutGroup*>(component);
        if (component->role == UIRole::ContentFitter) fitter = static_cast<ContentFitter*>(component);
        if (component->role == UIRole::LayoutElement) element = static_cast<LayoutElement*>(component);
    }
}

void Layout::MarkDirty(SceneObject* object) {
    if (!object || layoutState->isWorking) return;
    if (!layoutState->dirty.empty() && layoutState->dirty.back() == object) return;
    layoutState->dirty.push_back(object);
}

void Layout::Rebuild(SceneObject* object) {
    if (!object) return;
    if (Canvas* canvas = Canvas::Of(object)) canvas->UpdateTransform();
    LayOutAll(RootOf(object));
}

void Layout::UpdateDirty() {
    if (layoutState->isWorking) return;
    Canvas::UpdateAllTransforms();
    if (layoutState->dirty.empty()) return;
    for (SceneObject* root : TakeDirtyRoots()) LayOutAll(root);
}

float Layout::PreferredLength(SceneObject* object, Axis axis) {
    LayoutParts parts(object);
    if (parts.element && Part(parts.element->preferredSize, axis) > 0)
        return Part(parts.element->preferredSize, axis);
    if (parts.group) return parts.group->PreferredLength(axis);

    float longest = 0;
    for (Component* component : object->ComponentList())
        if (component->role == UIRole::Graphic && component->IsEnabled())
            longest = std::max(longest, static_cast<Graphic*>(component)->PreferredLength(axis));
    return longest;
}

float Layout::ChildLength(SceneObject* child, Axis axis, bool fit) {
    LayoutParts parts(child);
    if (parts.fitter && parts.fitter->Fits(axis)) return PreferredLength(child, axis);

    bool hasOpinion = parts.element && Part(parts.element->preferredSize, axis) > 0;
    float preferred = fit || hasOpinion ? PreferredLength(child, axis) : 0;
    return preferred > 0 ? preferred : Part(child->Size(), axis);
}

void Layout::Place(SceneObject* child, Axis axis, float start, float length) {
    constexpr Vector2 upperLeft{0, 1};
    Vector2 size = child->Size();
    (axis == Axis::Horizontal ? size.x : size.y) = length;
    if (child->AnchorMin() != upperLeft || child->AnchorMax() != upperLeft)
        child->SetAnchors(upperLeft, upperLeft);
    if (child->Size() != size) child->SetSize(size);

    Vector2 position = child->AnchoredPosition();
    if (axis == Axis::Horizontal)
        position.x = start + length * child->Pivot().x;
    else
        position.y = -start - length * (1 - child->Pivot().y);
    if (position != child->AnchoredPosition()) child->SetAnchoredPosition(position);
}
