#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/object/Component.h"

// A prefab: a tree of objects that never comes to life itself and is copied instead (Instantiate, below).
// Read from content/templates/NAME.json; the form of these files is described in content/README.md.
//
// Fields that refer to a template are plain Refs: to its root object, or to a component on it.
class Template : public Asset {
public:
    static constexpr const char* AssetType = "Template";
    CLASS(Template, Asset)
    ~Template() override;
    void Destroy() override;

    static std::shared_ptr<Template> Load(std::string_view name);  // null when there is no such file

    // Reads one from text; throws JsonError. `problems` collects what content checks report: unbound
    // references, unknown components and fields, missing pictures. Without it they go to the log. A scene's
    // text, a list of objects, gives a template whose root has them as children.
    static std::shared_ptr<Template> Read(std::string_view text, const std::string& name,
                                          std::vector<std::string>* problems = nullptr);

    SceneObject* Root() const { return root; }

private:
    friend class TemplateReader;

    // A field that found nothing to refer to. Whoever starts from this template may bring it.
    struct UnresolvedReference {
        Component* component;
        size_t offset;  // within the component
        const FieldInfo* field;
        int line;  // 0: reported already

        void* Address() const;
    };

    SceneObject* root = nullptr;
    std::vector<UnresolvedReference> unresolvedReferences;
    int objectCount = 0;
};

// Copies a template or a living object with all its children and set fields; references into the tree point
// into the copy. It is named like its source + "(Clone)", keeps its local transform, and is awake when this
// returns, if active.
SceneObject* Instantiate(SceneObject* source, SceneObject* parent = nullptr,
                         Placement placement = Placement::KeepLocal);
SceneObject* Instantiate(const std::shared_ptr<Template>& source, SceneObject* parent = nullptr);

// The template of this name in content/templates. A missing one is logged and gives null.
SceneObject* Instantiate(std::string_view templateName, SceneObject* parent = nullptr);

// The same for a component: gives the copy's.
Component* InstantiateComponent(Component* source, SceneObject* parent, Placement placement);

template <std::derived_from<Component> T>
T* Instantiate(T* source, SceneObject* parent = nullptr, Placement placement = Placement::KeepLocal) {
    return static_cast<T*>(InstantiateComponent(source, parent, placement));
}
template <std::derived_from<Component> T>
T* Instantiate(const Ref<T>& source, SceneObject* parent = nullptr,
               Placement placement = Placement::KeepLocal) {
    return Instantiate(source.Get(), parent, placement);
}

// auto popup = Instantiate<UIPopupShop>("Prefabs/UIPopupShop", canvas);
template <std::derived_from<Component> T>
T* Instantiate(std::string_view templateName, SceneObject* parent = nullptr) {
    std::shared_ptr<Template> source = Template::Load(templateName);
    T* original = source && source->Root() ? source->Root()->GetComponent<T>() : nullptr;
    if (!original)
        Log::Error("There is no template " + std::string(templateName) + " with a " + T::StaticClass().name);
    return original ? Instantiate(original, parent) : nullptr;
}
