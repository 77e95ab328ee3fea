/*
 * Keeps the tree of objects: links, activity, look-up and destruction. Create and SetParent put an
 * object in its place with Link and then call Join, which brings its activity into line with the
 * new place. Hooks may change the tree while they run, so UpdateActivity marks the subtree before
 * it calls Lifecycle, and loops that can run hooks check again where a child hangs. Destroy goes
 * in steps: disable, end the components, unlink, end the references, and leave the memory to
 * Lifecycle::FreeLater.
 */
#include "platform/object/SceneObject.h"

#include <algorithm>

#include "platform/base/Time.h"
#include "platform/object/Component.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"

void (*SceneObject::onLayoutChange)(SceneObject& object) = nullptr;

SceneObject::SceneObject(std::string name) : name(std::move(name)) {}

SceneObject::~SceneObject() {
    for (Component* component : components) delete component;
    for (SceneObject* child : children) {
        // Keeps the child's destructor from erasing it from the list that this loop is going
        // through.
        child->parent = nullptr;
        delete child;
    }
    if (parent) std::erase(parent->children, this);
}

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
    auto object = new SceneObject(std::move(name));
    object->Link(parent, parent ? parent->scene : Scenes::Active());
    // Only after Link, as activity depends on the parent and the scene.
    object->Join();
    return object;
}

// ---- Activity

void SceneObject::SetActive(bool active) {
    if (active == activeSelf) return;
    activeSelf = active;
    // Told even when an inactive parent means that nothing changes in UpdateActivity, as
    // activeSelf has changed all the same.
    LayoutChanged();
    UpdateActivity();
}

void SceneObject::UpdateActivity() {
    // A root needs a scene to be active, a child an active parent; an object being destroyed
    // counts as inactive.
    bool active = activeSelf && !destroying && (parent ? parent->activeInTree : scene != nullptr);
    if (active == activeInTree) return;
    std::vector<Component*> changed;
    // Marks everything before the first hook runs, so that hooks find the whole subtree in its new
    // state.
    MarkActive(active, changed);
    if (active)
        Lifecycle::Activate(changed);
    else
        Lifecycle::Deactivate(changed);
}

void SceneObject::MarkActive(bool active, std::vector<Component*>& changed) {
    activeInTree = active;
    if (active) activeSince = Time::RealNow();
    // Adds an object's own components before those of its children, which gives Lifecycle the
    // order of parents first.
    changed.insert(changed.end(), components.begin(), components.end());
    // Children that are switched off themselves stay as they are, with all below them.
    for (SceneObject* child : children)
        if (child->activeSelf && !child->destroying && child->activeInTree != active)
            child->MarkActive(active, changed);
}

// ---- Hierarchy

std::vector<SceneObject*>* SceneObject::Siblings() const {
    if (parent) return &parent->children;
    return scene ? &scene->roots : nullptr;
}

void SceneObject::Unlink() {
    if (auto* siblings = Siblings()) {
        auto found = std::find(siblings->begin(), siblings->end(), this);
        if (found != siblings->end()) siblings->erase(found);
    }
    // Told while `parent` still points to the old one. The scene is left alone here; Link and
    // Destroy set it afterwards.
    if (parent) parent->LayoutChanged();
    parent = nullptr;
}

void SceneObject::Link(SceneObject* newParent, Scene* newScene) {
    // Has to come before the new parent and scene are set, as Siblings finds the old list through
    // them.
    Unlink();
    parent = newParent;
    SetScene(newScene);
    if (auto* siblings = Siblings()) siblings->push_back(this);
    if (parent) parent->LayoutChanged();
    TransformChanged();
}

void SceneObject::Join() {
    // A hook may hang it on a dying object, whose children may have had their last hooks already.
    if (parent && parent->destroying)
        Destroy();
    else
        UpdateActivity();
}

void SceneObject::SetScene(Scene* newScene) {
    // Relies on a subtree sharing one scene: if this object is in it already, so are those below.
    if (scene == newScene) return;
    scene = newScene;
    for (SceneObject* child : children) child->SetScene(newScene);
}

void SceneObject::SetParent(SceneObject* newParent, Placement placement) {
    if (destroying) return;
    // IsChildOf counts the object itself, so hanging it below itself is refused too, as is any
    // loop.
    if (newParent && (newParent->HasEnded() || newParent->IsChildOf(this))) {
        Log::Error(name + " cannot hang below " + newParent->name);
        return;
    }
    // Without a new parent it becomes a root of the scene it is in.
    auto move = [&] { Link(newParent, newParent ? newParent->scene : scene); };
    if (placement == Placement::KeepWorld)
        KeepWorldTransform(move);
    else
        move();
    Join();
}

SceneObject* SceneObject::Child(int index) const {
    return index >= 0 && index < ChildCount() ? children[index] : nullptr;
}

int SceneObject::SiblingIndex() const {
    auto* siblings = Siblings();
    return siblings ? int(std::find(siblings->begin(), siblings->end(), this) - siblings->begin()) : 0;
}

void SceneObject::SetSiblingIndex(int index) {
    auto* siblings = Siblings();
    if (!siblings || destroying) return;
    auto from = std::find(siblings->begin(), siblings->end(), this);
    // Indexes out of range go to the nearest end: -1 to the front, 99 to the back.
    auto to = siblings->begin() + std::clamp(index, 0, int(siblings->size()) - 1);
    if (from == to) return;
    // Those in between move up by one and keep their order: in A B C D, moving A to 2 gives B C A
    // D.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    if (parent) parent->LayoutChanged();
}

void SceneObject::DetachChildren() {
    // Hooks run by an earlier SetParent may have hung the child elsewhere, where it should stay.
    for (SceneObject* child : Children())
        if (child->parent == this) child->SetParent(nullptr);
}

bool SceneObject::IsChildOf(const SceneObject* ancestor) const {
    for (const SceneObject* object = this; object; object = object->parent)
        if (object == ancestor) return true;
    return false;
}

void SceneObject::KeepAcrossScenes() {
    Scenes::Move(this, Scenes::Surviving());
}

// ---- Look-up

SceneObject* SceneObject::Find(std::string_view path) const {
    std::string_view first = path.substr(0, path.find('/'));
    for (SceneObject* child : children) {
        if (child->name != first) continue;
        if (first.size() == path.size()) return child;
        // Siblings may share a name: for "a/b", a first "a" without a "b" is given up and the next
        // "a" is tried. Inactive objects are found too.
        if (SceneObject* found = child->Find(path.substr(first.size() + 1))) return found;
    }
    return nullptr;
}

static void Collect(const SceneObject& object, Inactive inactive, std::vector<SceneObject*>& into) {
    into.push_back(const_cast<SceneObject*>(&object));
    for (SceneObject* child : object.ChildList())
        if (inactive == Inactive::Include || child->IsActive()) Collect(*child, inactive, into);
}

void SceneObject::Visit(Inactive inactive, const std::function<void(SceneObject&)>& visit) const {
    if (inactive == Inactive::Skip && !IsActive()) return;
    // Gathered before the first call, so that `visit` may add, move or destroy objects; those that
    // ended meanwhile are left out below.
    std::vector<SceneObject*> found;
    Collect(*this, inactive, found);
    for (SceneObject* object : found)
        if (!object->HasEnded()) visit(*object);
}

static SceneObject* FindActiveBelow(const std::vector<SceneObject*>& objects, std::string_view name) {
    for (SceneObject* object : objects) {
        // Nothing below an inactive object can be active, so its whole subtree is skipped.
        if (!object->IsActive()) continue;
        if (object->name == name) return object;
        if (SceneObject* found = FindActiveBelow(object->ChildList(), name)) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::FindActive(std::string_view name) {
    for (Scene* scene : Scenes::All())
        if (SceneObject* found = FindActiveBelow(scene->roots, name)) return found;
    return nullptr;
}

static void FindAllBelow(const std::vector<SceneObject*>& objects, std::string_view name,
                         std::vector<SceneObject*>& found) {
    // Unlike FindActive this takes inactive objects too, and goes on below a match.
    for (SceneObject* object : objects) {
        if (object->name == name) found.push_back(object);
        FindAllBelow(object->ChildList(), name, found);
    }
}

std::vector<SceneObject*> SceneObject::FindAll(std::string_view name) {
    std::vector<SceneObject*> found;
    for (Scene* scene : Scenes::All()) FindAllBelow(scene->roots, name, found);
    return found;
}

// ---- Destruction

void SceneObject::Destroy() {
    if (destroying) return;
    // Set before any hook runs, so that a hook calling Destroy again returns at once, and so that
    // UpdateActivity takes the object for inactive.
    destroying = true;
    UpdateActivity();  // all OnDisable hooks come before the first OnDestroy
    EndComponents();
    // The parent's Destroy has then ended the references here and frees this object with its own
    // children; going on would free it twice.
    if (HasEnded()) return;  // a hook destroyed the parent
    Unlink();
    scene = nullptr;
    EndTreeReferences();
    // Hands over ownership. Only the top object goes there, as its destructor deletes the
    // components and children.
    Lifecycle::FreeLater(this);
}

void SceneObject::EndComponents() {
    // Each child is marked only when its turn comes, so until then a hook can still move it out;
    // once marked, SetParent refuses.
    destroying = true;
    for (Component* component : Components()) component->End();
    for (SceneObject* child : Children())
        if (child->parent == this) child->EndComponents();  // else a hook took it out and so saved it
}

void SceneObject::EndTreeReferences() {
    // A walk of its own after EndComponents, so that the references into the tree last until its
    // components have had their End.
    for (Component* component : components) component->EndReferences();
    for (SceneObject* child : children) child->EndTreeReferences();
    EndReferences();
}

// ---- Components

void SceneObject::Attach(Component* component) {
    component->object = this;
    components.push_back(component);
    // In an inactive object the component waits until MarkActive collects it.
    if (activeInTree) Lifecycle::Activate({component});
}

// Gives null, after logging, for a class that has no create function, so callers have to check the
// result.
Component* SceneObject::AddComponent(const ClassInfo& info) {
    auto component = info.create ? dynamic_cast<Component*>(info.create()) : nullptr;
    if (!component) {
        Log::Error(info.name + " cannot be added to " + name +
                   ": it is no component that can be made by name");
        return nullptr;
    }
    Attach(component);
    return component;
}

Component* SceneObject::GetComponent(std::string_view className) const {
    const ClassInfo* info = ClassInfo::Find(className);
    if (!info) return nullptr;
    // Classes derived from the one named match too; among several, the one attached first wins.
    for (Component* component : components)
        if (component->GetClass().IsA(*info)) return component;
    return nullptr;
}

std::vector<Component*> SceneObject::GetComponents(const ClassInfo& info) const {
    std::vector<Component*> found;
    for (Component* component : components)
        if (component->GetClass().IsA(info)) found.push_back(component);
    return found;
}
