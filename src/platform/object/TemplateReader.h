#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/object/Template.h"
#include "platform/reflect/Json.h"

// Reads one scene or template file; content/README.md describes the form. What is wrong is reported with its
// line and passed over, so that the rest is there all the same.
class TemplateReader {
public:
    TemplateReader(std::string fileName, std::vector<std::string>* problems);

    std::shared_ptr<Template> Read(std::string_view text, const std::string& name);  // throws JsonError

private:
    struct Setting {
        Component* component;
        const FieldInfo* field;
        const Json* value;
    };

    // Objects and their members
    SceneObject* ReadObject(const Json& json, const std::string& name);
    SceneObject* StartFrom(const Json& templateName, const Json& members);
    void ReadMembers(SceneObject& object, const Json& json);
    void ReadMember(SceneObject& object, std::string_view name, const Json& value);
    void ReadDeepMember(SceneObject& object, std::string_view path, const Json& value);
    void ReadChildren(SceneObject& object, const Json& list);
    void ReadComponents(SceneObject& object, std::string_view className, const Json& value);
    void ReadFields(Component& component, const Json& value);
    Component* AddComponent(SceneObject& object, const ClassInfo& info, const Json& value);

    // Fields: set once the whole tree is there, so that they may refer to any part of it
    void ApplySettings();
    void ReadField(const Setting& setting, const TypeInfo& type, void* address, const Json& value);
    void ReadRecord(const Setting& setting, const TypeInfo& type, void* address, const Json& value);
    void ReadList(const Setting& setting, const TypeInfo& type, void* address, const Json& value);
    void ReadReference(const Setting& setting, const TypeInfo& type, void* address, const Json& value);
    void ReadAsset(const TypeInfo& type, void* address, const Json& value);
    bool BindByName(Component& component, const TypeInfo& type, void* address, std::string_view name);
    bool BindToTemplate(Component& component, const TypeInfo& type, void* address, std::string_view name);

    // References that the file does not set
    void AddUnresolvedReferences(Component& component, const RecordInfo& record, size_t offset, int line,
                                 size_t firstField = 0);
    void BindUnresolvedReferences();
    bool BindByItself(const Template::UnresolvedReference& reference);

    void Report(const Json& json, const std::string& problem) { Report(json.line, problem); }
    void Report(int line, const std::string& problem);
    void Report(const std::string& problem);  // that names its line already
    void Count(int objects);
    const std::shared_ptr<Template>& Load(const std::string& templateName);

    std::string fileName;
    std::vector<std::string>* problems;
    std::shared_ptr<Template> result = std::make_shared<Template>();
    bool isScene = false;
    std::vector<Setting> settings;
    std::set<const void*> setReferences;
    std::vector<Template::UnresolvedReference> unresolvedReferences;
    std::map<std::string, std::shared_ptr<Template>> loaded;  // null for those that failed
};
