/*
 * Turns the JSON text of a scene or template into a tree of objects. Read() first walks the JSON
 * and builds objects and components, copying the tree of another template where one is named.
 * Field values are not set on the way but gathered in `settings`, next to the references still
 * open, and both lists are worked off once the tree stands. A mistake goes through Report() and
 * the walk continues, while a JsonError thrown by Count() ends the reading.
 */
#include "platform/object/TemplateReader.h"

#include <algorithm>

#include "platform/object/ObjectMembers.h"
#include "platform/object/TreeCopy.h"

// Templates that start from others grow fast; damaged ones shall not fill the memory.
static constexpr int MaxObjects = 100000;

TemplateReader::TemplateReader(std::string fileName, std::vector<std::string>* problems)
    : fileName(std::move(fileName)), problems(problems) {}

void TemplateReader::Report(const std::string& problem) {
    std::string text = fileName + ": " + problem;
    if (problems)
        problems->push_back(text);
    else
        Log::Error(text);
}

void TemplateReader::Report(int line, const std::string& problem) {
    Report("line " + std::to_string(line) + ": " + problem);
}

void TemplateReader::Count(int objects) {
    result->objectCount += objects;
    if (result->objectCount > MaxObjects)
        throw JsonError("more than " + std::to_string(MaxObjects) + " objects");
}

// Each only once: a row is often there twenty times.
const std::shared_ptr<Template>& TemplateReader::Load(const std::string& templateName) {
    // A null result stays in the map too, so a template that fails is looked for once. References
    // into the map remain valid when later names are added.
    auto [found, isNew] = loaded.try_emplace(templateName);
    if (isNew) found->second = Template::Load(templateName);
    return found->second;
}

std::shared_ptr<Template> TemplateReader::Read(std::string_view text, const std::string& name) {
    // The settings keep pointers into this value, so it has to live until ApplySettings() is
    // through.
    Json json = Json::ParseContent(text);
    isScene = json.AsList();
    result->name = name;
    if (isScene) {
        result->root = new SceneObject();
        ReadChildren(*result->root, json);
    } else {
        result->root = ReadObject(json, name);
    }
    ApplySettings();
    BindUnresolvedReferences();
    return result;
}

// ---- Objects

SceneObject* TemplateReader::ReadObject(const Json& json, const std::string& name) {
    Count(1);
    const Json* templateName = json.Find("template");
    // Count() may throw from a child further down; until release() the unfinished object has an
    // owner that deletes it.
    std::unique_ptr<SceneObject> object(templateName ? StartFrom(*templateName, json) : nullptr);
    if (!object) object = std::make_unique<SceneObject>();
    // Children come with an empty name, which leaves the name copied from their template in place.
    if (!name.empty()) object->name = name;
    if (json.AsObject())
        ReadMembers(*object, json);
    else
        Report(json, "expected an object {...}");
    return object.release();
}

// A derived class takes the place of its base: a template's Button becomes a ButtonExtension that looks
// alike.
static TreeCopy::DerivedClasses FindDerived(const SceneObject& source, const Json& members) {
    TreeCopy::DerivedClasses derived;
    for (const auto& [path, value] : *members.AsObject()) {
        // For 'Panel/Close/ButtonExtension' the slash is at 11: the object is looked up as
        // 'Panel/Close', the class as 'ButtonExtension'.
        size_t slash = path.rfind('/');
        const SceneObject* object = slash == path.npos ? &source : source.Find(path.substr(0, slash));
        const ClassInfo* info = ClassInfo::Find(path.substr(slash + 1));  // all of it without a slash
        if (!object || !info || !info->create) continue;
        // The component's own class is left out because its fields can be set without a swap.
        // Where two names fit one component, the one visited later wins.
        for (const Component* component : object->ComponentList())
            if (info != &component->GetClass() && info->IsA(component->GetClass())) derived[component] = info;
    }
    return derived;
}

SceneObject* TemplateReader::StartFrom(const Json& templateName, const Json& members) {
    const std::string* path = templateName.AsText();
    std::shared_ptr<Template> source = path ? Load(*path) : nullptr;
    if (!source || !source->root) {
        Report(templateName, "there is no template '" + (path ? *path : "") + "'");
        return nullptr;
    }
    // Before the copy is made, so that the limit strikes before the memory is taken.
    Count(source->objectCount);
    TreeCopy::DerivedClasses derived = FindDerived(*source->root, members);
    TreeCopy copy(*source->root, derived);
    // A swapped component has fields that the template knew nothing of. Records list the parents'
    // fields first, so with 3 fields in the base and 5 in the derived class, the new ones start at
    // index 3.
    for (auto [base, info] : derived) {
        size_t inherited = base->GetClass().record().fields.size();
        auto component = static_cast<Component*>(copy.Of(base));
        AddUnresolvedReferences(*component, info->record(), 0, templateName.line, inherited);
    }
    // What the template left open is open in this copy as well, but has to name the copied
    // component, because the template itself is shared.
    for (const Template::UnresolvedReference& reference : source->unresolvedReferences) {
        auto component = static_cast<Component*>(copy.Of(reference.component));
        unresolvedReferences.push_back({component, reference.offset, reference.field, 0});
    }
    return copy.Root();
}

void TemplateReader::ReadMembers(SceneObject& object, const Json& json) {
    // In this order, whatever that of the file is: a component may then be there before a path leads to it.
    ReadObjectMembers(object, json, [this](const JsonError& error) { Report(error.what()); });
    for (const auto& [name, value] : *json.AsObject())
        if (name.find('/') == name.npos && name != "template" && !IsObjectMember(name))
            ReadMember(object, name, value);
    // If 'Panel/name' turned Panel into Box first, 'Panel/Close/Button' would find nothing.
    for (bool isRenaming : {false, true})  // last, so that the other paths still hold
        for (const auto& [name, value] : *json.AsObject())
            if (name.find('/') != name.npos && name.ends_with("/name") == isRenaming)
                ReadDeepMember(object, name, value);
}

void TemplateReader::ReadMember(SceneObject& object, std::string_view name, const Json& value) {
    if (name == "children")
        ReadChildren(object, value);
    else
        ReadComponents(object, name, value);
}

void TemplateReader::ReadDeepMember(SceneObject& object, std::string_view path, const Json& value) {
    size_t slash = path.rfind('/');
    std::string member(path.substr(slash + 1));
    SceneObject* target = object.Find(path.substr(0, slash));
    if (!target) {
        Report(value, "'" + object.name + "' has no child '" + std::string(path.substr(0, slash)) + "'");
    } else if (IsObjectMember(member)) {
        // ReadObjectMembers() takes a whole object, so the single member is wrapped in one.
        // Components must not go this way: their settings would point into `alone`, which ends
        // with this block.
        Json alone;
        alone.Set(member, value);
        ReadObjectMembers(*target, alone, [this](const JsonError& error) { Report(error.what()); });
    } else {
        ReadMember(*target, member, value);
    }
}

void TemplateReader::ReadChildren(SceneObject& object, const Json& list) {
    if (!list.AsList()) return Report(list, "expected a list of objects");
    for (const Json& json : *list.AsList()) ReadObject(json, "")->Link(&object, nullptr);
}

// ---- Components

static bool IsListOfObjects(const Json& value) {
    // An empty list does not count, though all_of would accept it: [] and [1, 2] are both values
    // for a single component.
    const Json::List* list = value.AsList();
    return list && !list->empty() &&
           std::all_of(list->begin(), list->end(), [](auto& each) { return each.AsObject(); });
}

void TemplateReader::ReadComponents(SceneObject& object, std::string_view className, const Json& value) {
    const ClassInfo* info = ClassInfo::Find(className);
    if (!info || !info->IsA(Component::StaticClass()))
        return Report(value, "'" + std::string(className) + "' is neither a member nor a component");

    if (IsListOfObjects(value)) {
        for (const Json& each : *value.AsList())
            if (Component* added = AddComponent(object, *info, each)) ReadFields(*added, each);
        return;
    }
    // A component that came with the template is changed rather than doubled; a list of objects,
    // in contrast, adds a new one per entry.
    Component* component = object.GetComponent(className);
    if (!component) component = AddComponent(object, *info, value);
    if (component) ReadFields(*component, value);
}

Component* TemplateReader::AddComponent(SceneObject& object, const ClassInfo& info, const Json& value) {
    if (!info.create) {
        Report(value, info.name + " is only the base of other components");
        return nullptr;
    }
    Component* component = object.AddComponent(info);
    AddUnresolvedReferences(*component, info.record(), 0, value.line);
    return component;
}

void TemplateReader::ReadFields(Component& component, const Json& value) {
    const RecordInfo& record = component.GetClass().record();
    // The short form: a value that is no object goes to the first field that the class adds to
    // those of its parents.
    if (!value.AsObject()) {
        if (record.firstOwn < record.fields.size())
            settings.push_back({&component, &record.fields[record.firstOwn], &value});
        else
            Report(value, component.ClassName() + " has no field that this could set");
        return;
    }
    for (const auto& [name, member] : *value.AsObject()) {
        // Takes effect at once, unlike fields. An `enabled` that is not a boolean is looked up as
        // a field instead.
        if (name == "enabled" && member.AsBool())
            component.SetEnabled(*member.AsBool());
        else if (const FieldInfo* field = record.Find(name))
            settings.push_back({&component, field, &member});
        else
            Report(member, component.ClassName() + " has no field '" + name + "'");
    }
}
