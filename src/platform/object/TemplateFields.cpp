// How the fields of components in scenes and templates get their values.

#include <algorithm>

#include "platform/assets/Resources.h"
#include "platform/object/TemplateReader.h"

using Kind = TypeInfo::Kind;

// Writes the values from the file into the fields. References search the tree under result->root
// by name, so that tree has to be complete by now. BindUnresolvedReferences must come later, as it
// relies on the addresses that ReadReference notes here.
void TemplateReader::ApplySettings() {
    for (const Setting& setting : settings) {
        const ClassInfo& info = setting.component->GetClass();
        void* address = setting.field->In(info.start(setting.component));
        ReadField(setting, *setting.field->type, address, *setting.value);
    }
}

// Records and lists come back here for each member, with the same setting: a problem deep inside
// is reported under the name of the component's own field.
void TemplateReader::ReadField(const Setting& setting, const TypeInfo& type, void* address,
                               const Json& value) {
    if (type.kind == Kind::Ref) return ReadReference(setting, type, address, value);
    if (type.kind == Kind::Asset) return ReadAsset(type, address, value);
    if (type.kind == Kind::List) return ReadList(setting, type, address, value);
    if (type.kind == Kind::Record) return ReadRecord(setting, type, address, value);
    if (type.kind == Kind::Pointer) {
        // Null leaves the pointer as it is; otherwise make provides the record that is then
        // filled.
        if (!value.IsNull()) ReadRecord(setting, *type.element, type.make(address), value);
        return;
    }
    if (type.kind == Kind::Other) return Report(value, "content cannot set '" + setting.field->name + "'");
    // Caught for each value, so one that does not fit costs only its own field and the rest is
    // still read.
    try {
        ReadJson(value, type, address);
    } catch (const JsonError& error) {
        Report(std::string(error.what()) + " for '" + setting.field->name + "'");
    }
}

// Members that the file does not name keep their values.
void TemplateReader::ReadRecord(const Setting& setting, const TypeInfo& type, void* address,
                                const Json& value) {
    if (!value.AsObject()) return Report(value, "expected {...} for '" + setting.field->name + "'");
    for (const auto& [name, member] : *value.AsObject()) {
        if (const FieldInfo* field = type.record().Find(name))
            ReadField(setting, *field->type, field->In(address), member);
        else
            Report(member, "'" + setting.field->name + "' has no field '" + name + "'");
    }
}

void TemplateReader::ReadList(const Setting& setting, const TypeInfo& type, void* address,
                              const Json& value) {
    const Json::List* list = value.AsList();
    if (!list) return Report(value, "expected a list for '" + setting.field->name + "'");
    // The file's list replaces what the field held. All elements are appended before the first is
    // read, because ReadReference remembers addresses of elements and later growth could move
    // them.
    type.clear(address);
    for (size_t i = 0; i < list->size(); ++i) type.append(address);
    for (size_t i = 0; i < list->size(); ++i)
        ReadField(setting, *type.element, type.at(address, i), (*list)[i]);
}

void TemplateReader::ReadAsset(const TypeInfo& type, void* address, const Json& value) {
    const std::string* path = value.AsText();
    // Null and an empty path both clear the field, without a report.
    if (value.IsNull() || (path && path->empty())) {
        type.assignAsset(address, nullptr);
        return;
    }
    if (!path) return Report(value, std::string("expected the path of a ") + type.assetType);
    if (std::shared_ptr<Asset> asset = Resources::Load(type.assetType, *path);
        asset && type.assignAsset(address, asset))
        return;
    // Also reached when an asset was loaded but does not fit the field. The problem is reported
    // even if a placeholder steps in; without one the field keeps its value.
    Report(value, std::string("there is no ") + type.assetType + " '" + *path + "'");
    const AssetKind* kind = AssetKind::Find(type.assetType);
    if (kind && kind->placeholder) type.assignAsset(address, kind->placeholder(*path));
}

// ---- References

// To the object itself or to the first of its components that fits.
static bool BindTo(SceneObject& object, const TypeInfo& type, void* address) {
    // assignRef tells whether the target fits the field's type, so the attempt is also the test.
    if (type.assignRef(address, &object)) return true;
    const auto& components = object.ComponentList();
    return std::any_of(components.begin(), components.end(),
                       [&](Component* component) { return type.assignRef(address, component); });
}

// Searches depth first and leaves out `top` itself. A matching name is not enough: if the first
// "Close" has nothing that fits, the search goes on to the next "Close".
static bool BindBelow(const SceneObject& top, const TypeInfo& type, void* address, std::string_view name) {
    for (SceneObject* child : top.ChildList())
        if ((child->name == name && BindTo(*child, type, address)) || BindBelow(*child, type, address, name))
            return true;
    return false;
}

void TemplateReader::ReadReference(const Setting& setting, const TypeInfo& type, void* address,
                                   const Json& value) {
    // Noted even if the value is null or finds nothing, so that BindUnresolvedReferences does not
    // search for a field that the file has mentioned.
    setReferences.insert(address);
    type.assignRef(address, nullptr);
    if (value.IsNull()) return;

    // "template:Coin" refers to the root of the template Coin, plain "Coin" to an object in this
    // tree.
    constexpr std::string_view TemplatePrefix = "template:";
    const std::string* name = value.AsText();
    if (!name) return Report(value, "expected a name for '" + setting.field->name + "'");
    bool isBound = name->starts_with(TemplatePrefix) ? BindToTemplate(*setting.component, type, address,
                                                                      name->substr(TemplatePrefix.size()))
                                                     : BindByName(*setting.component, type, address, *name);
    if (!isBound)
        Report(value, "'" + setting.field->name + "' finds nothing fitting that is called '" + *name + "'");
}

bool TemplateReader::BindByName(Component& component, const TypeInfo& type, void* address,
                                std::string_view name) {
    if (name.empty()) return false;
    SceneObject& root = *result->root;
    // A path counts from the component's own object, then from the root. The first object found
    // decides: if it does not fit, the root is not tried after it.
    if (name.find('/') != name.npos) {
        SceneObject* found = component.object->Find(name);
        if (!found) found = root.Find(name);
        return found && BindTo(*found, type, address);
    }
    // The nearest comes first, so two panels built alike each find their own child of that name.
    return BindBelow(*component.object, type, address, name) ||
           (root.name == name && BindTo(root, type, address)) || BindBelow(root, type, address, name);
}

bool TemplateReader::BindToTemplate(Component& component, const TypeInfo& type, void* address,
                                    std::string_view name) {
    std::shared_ptr<Template> found = Load(std::string(name));
    // Only the root object and its components are tried, never its children.
    if (!found || !found->root || !BindTo(*found->root, type, address)) return false;
    // A list of its own: the present one may be shared with the template that this object started from.
    auto& used = component.object->usedTemplates;
    using List = std::vector<std::shared_ptr<Template>>;
    // If two objects share the list [A] and one binds to B, that one gets a new list [A, B] and
    // the other keeps [A].
    used = used ? std::make_shared<List>(*used) : std::make_shared<List>();
    used->push_back(found);
    return true;
}

// ---- References that the file does not set

void TemplateReader::AddUnresolvedReferences(Component& component, const RecordInfo& record, size_t offset,
                                             int line, size_t firstField) {
    // Offsets add up through nested records: a reference at 8 in a record at 40 is entered with
    // 48. Lists and pointers are passed over, as what they hold has no fixed offset within the
    // component.
    for (size_t i = firstField; i < record.fields.size(); ++i) {
        const FieldInfo& field = record.fields[i];
        if (field.type->kind == Kind::Ref)
            unresolvedReferences.push_back({&component, offset + field.offset, &field, line});
        else if (field.type->kind == Kind::Record)
            AddUnresolvedReferences(component, field.type->record(), offset + field.offset, line);
    }
}

void TemplateReader::BindUnresolvedReferences() {
    for (Template::UnresolvedReference& reference : unresolvedReferences) {
        if (setReferences.count(reference.Address()) || BindByItself(reference)) continue;
        if (reference.line && !reference.field->optional)
            Report(reference.line,
                   reference.component->ToString() + ": nothing is called '" + reference.field->name + "'");
        // Cleared for optional fields too, so that the entry handed on to the result is not
        // reported again.
        reference.line = 0;
        result->unresolvedReferences.push_back(reference);
    }
}

bool TemplateReader::BindByItself(const Template::UnresolvedReference& reference) {
    SceneObject& object = *reference.component->object;
    const TypeInfo& type = *reference.field->type;
    void* address = reference.Address();
    // The field's own name serves as the name to look for: first below the object, then any other
    // component beside this one that fits by type, whatever its name.
    if (BindBelow(object, type, address, reference.field->name)) return true;
    // The component itself is left out, else a field of its own class would point back to it.
    for (Component* own : object.ComponentList())
        if (own != reference.component && type.assignRef(address, own)) return true;
    // Only a scene is searched as a whole. In a template the field stays unresolved, for whoever
    // starts from it to fill.
    return isScene && BindBelow(*result->root, type, address, reference.field->name);
}
