/*
 * Clones an object tree in two steps and puts the clone into a scene. CopyObjects() makes the
 * objects and components and notes pairs of original and copy; then CopyFields() fills the
 * components, asking Of() for the counterpart of a reference. Put() links the root to its parent
 * and scene and lets it join, so until then the tree stands alone. The Instantiate functions wrap
 * both for the game and add '(Clone)' to the name of the root.
 */
#include "platform/object/TreeCopy.h"

#include <algorithm>
#include <unordered_map>

#include "platform/object/Component.h"
#include "platform/object/Scenes.h"
#include "platform/object/Template.h"

namespace {

using Kind = TypeInfo::Kind;

// Whether a plain assignment would make the copy share something with its original.
bool NeedsDeepCopy(const TypeInfo& type, std::vector<const TypeInfo*>& above) {
    if (type.kind == Kind::Ref || type.kind == Kind::Pointer) return true;
    if (type.kind == Kind::List) return NeedsDeepCopy(*type.element, above);
    // `above` holds the records being looked into, so a record with a list of itself ends here.
    // The outer call still judges the rest of its fields.
    if (type.kind != Kind::Record || std::count(above.begin(), above.end(), &type)) return false;
    above.push_back(&type);
    bool found = false;
    for (const FieldInfo& field : type.record().fields) found = found || NeedsDeepCopy(*field.type, above);
    above.pop_back();
    return found;
}

struct CopiedField {
    const FieldInfo* field;
    bool needsDeepCopy;
};

const std::vector<CopiedField>& CopiedFields(const ClassInfo& info) {
    // Worked out once per class, since NeedsDeepCopy() walks through nested types. An
    // unordered_map does not move its elements when it grows, so returned references stay valid.
    static std::unordered_map<const ClassInfo*, std::vector<CopiedField>> known;
    auto [found, isNew] = known.try_emplace(&info);
    if (isNew && info.record) {
        std::vector<const TypeInfo*> above;
        // Fields whose type has no `copy` are left out and keep what the constructor gave them.
        for (const FieldInfo& field : info.record().fields)
            if (field.type->copy) found->second.push_back({&field, NeedsDeepCopy(*field.type, above)});
    }
    return found->second;
}

}  // namespace

// `derived` and `copies` have to be declared ahead of `root` in the class: members are initialised
// in that order, and CopyObjects() uses both.
TreeCopy::TreeCopy(const SceneObject& source, DerivedClasses derived)
    : derived(std::move(derived)), root(CopyObjects(source)) {
    // First all objects and components, then the fields, which may refer to any of them.
    auto originals = copies;
    // Of() searches by halves and needs this order before the first field is copied; `originals`
    // keeps the order of the tree.
    std::sort(copies.begin(), copies.end());
    for (auto [from, to] : originals)
        if (auto component = dynamic_cast<Component*>(to))
            CopyFields(*component, *static_cast<Component*>(const_cast<RefTarget*>(from)));
}

RefTarget* TreeCopy::Of(const RefTarget* original) const {
    auto found = std::lower_bound(copies.begin(), copies.end(), original,
                                  [](auto& entry, const RefTarget* wanted) { return entry.first < wanted; });
    return found != copies.end() && found->first == original ? found->second : nullptr;
}

SceneObject* TreeCopy::CopyObjects(const SceneObject& source) {
    auto copy = new SceneObject(source.name);
    copies.emplace_back(&source, copy);
    copy->tag = source.tag;
    copy->activeSelf = source.activeSelf;
    copy->anchorMin = source.anchorMin;
    copy->anchorMax = source.anchorMax;
    copy->pivot = source.pivot;
    copy->anchoredPosition = source.anchoredPosition;
    copy->sizeDelta = source.sizeDelta;
    copy->z = source.z;
    copy->rotation = source.rotation;
    copy->scale = source.scale;
    copy->usedTemplates = source.usedTemplates;

    for (Component* original : source.components) {
        auto changed = derived.find(original);
        const ClassInfo& info = changed == derived.end() ? original->GetClass() : *changed->second;
        if (!info.create) continue;
        auto component = static_cast<Component*>(info.create());
        component->object = copy;
        component->enabled = original->enabled;
        copy->components.push_back(component);
        copies.emplace_back(original, component);
    }
    copy->children.reserve(source.children.size());
    for (const SceneObject* child : source.children) {
        SceneObject* childCopy = CopyObjects(*child);
        childCopy->parent = copy;
        copy->children.push_back(childCopy);
    }
    return copy;
}

void TreeCopy::CopyFields(Component& to, Component& from) const {
    // A component that became one of a derived class is filled through its base: with 4 fields in
    // the base and 6 in the derived class, 4 are copied at most and 2 keep what the constructor
    // gave them.
    const ClassInfo& info = from.GetClass();  // that of the copy, or its base
    void* toStart = info.start(&to);
    const void* fromStart = info.start(&from);
    for (const CopiedField& copied : CopiedFields(info)) {
        const FieldInfo& field = *copied.field;
        if (copied.needsDeepCopy)
            CopyValue(*field.type, field.In(toStart), field.In(fromStart));
        else
            field.type->copy(field.In(toStart), field.In(fromStart));
    }
}

void TreeCopy::CopyValue(const TypeInfo& type, void* to, const void* from) const {
    switch (type.kind) {
        case Kind::Ref: {
            // A reference to something outside of the tree goes on pointing there, and null stays
            // null.
            RefTarget* original = type.getRef(from);
            RefTarget* copy = Of(original);
            type.assignRef(to, copy ? copy : original);
            break;
        }
        case Kind::Pointer:
            type.copy(to, from);
            // The plain copy is enough for null. Otherwise the target gets a record of its own,
            // filled from the original's, so that the two are not shared.
            if (const void* record = type.get(from)) CopyValue(*type.element, type.make(to), record);
            break;
        case Kind::Record:
            for (const FieldInfo& field : type.record().fields)
                CopyValue(*field.type, field.In(to), field.In(from));
            break;
        case Kind::List: {
            size_t count = type.count(from);
            // The constructor may have filled the list: 2 entries there and 3 in the original
            // shall give 3, not 5.
            type.clear(to);
            for (size_t i = 0; i < count; ++i) type.append(to);
            for (size_t i = 0; i < count; ++i)
                CopyValue(*type.element, type.at(to, i), type.at(const_cast<void*>(from), i));
            break;
        }
        default:
            if (type.copy) type.copy(to, from);
    }
}

// Does not copy again: a second call would link the same root once more.
SceneObject* TreeCopy::Put(SceneObject* parent, Placement placement,
                           const std::function<void(SceneObject&)>& setUp) const {
    Scene* scene = parent ? parent->scene : Scenes::Active();
    auto link = [&] { root->Link(parent, scene); };
    if (placement == Placement::KeepWorld)
        root->KeepWorldTransform(link);
    else
        link();
    if (setUp) setUp(*root);
    root->Join();
    return root;
}

// ---- What the game calls

static SceneObject* Copy(SceneObject* source, const std::function<SceneObject*(TreeCopy&)>& put) {
    if (!source) {
        Log::Error("Instantiate was given null");
        return nullptr;
    }
    TreeCopy copy(*source);
    // Ahead of `put`, so that the name is complete when the hooks run.
    copy.Root()->name += "(Clone)";
    return put(copy);
}

SceneObject* Instantiate(SceneObject* source, SceneObject* parent, Placement placement) {
    return Copy(source, [&](TreeCopy& copy) { return copy.Put(parent, placement); });
}

SceneObject* Instantiate(const std::shared_ptr<Template>& source, SceneObject* parent) {
    return Instantiate(source ? source->Root() : nullptr, parent);
}

SceneObject* Instantiate(std::string_view templateName, SceneObject* parent) {
    // `source` shares ownership of the template, which must outlast the copying.
    std::shared_ptr<Template> source = Template::Load(templateName);
    if (source) return Instantiate(source, parent);
    Log::Error("There is no template " + std::string(templateName));
    return nullptr;
}

Component* InstantiateComponent(Component* source, SceneObject* parent, Placement placement) {
    Component* component = nullptr;
    // The whole object of the component is copied. The counterpart is asked for in here because
    // the TreeCopy is gone once Copy() returns. Without a source this is not called, and the
    // result is null.
    Copy(source ? source->object : nullptr, [&](TreeCopy& copy) {
        component = static_cast<Component*>(copy.Of(source));
        return copy.Put(parent, placement);
    });
    return component;
}
