#include <gtest/gtest.h>

#include "platform/assets/AssetBundle.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/object/Template.h"
#include "support/TestGame.h"

namespace {

// "UIPanelShop.ShowTab(true)", bound to a widget's event, has to name a method that exists.
void CheckListener(Component& widget, std::string_view field, const std::string& file) {
    const ClassInfo& info = widget.GetClass();
    const FieldInfo* found = info.record().Find(field);
    if (!found || found->type->kind != TypeInfo::Kind::Text) return;
    std::string listener = ToText(*found->type, found->In(info.start(&widget)));
    size_t dot = listener.find('.');
    if (listener.empty()) return;

    const ClassInfo* receiver = ClassInfo::Find(listener.substr(0, dot));
    bool isKnown = receiver && dot != listener.npos &&
                   !FormsOf(*receiver, listener.substr(dot + 1, listener.find('(') - dot - 1)).empty();
    if (!isKnown) ADD_FAILURE() << file << ": " << widget.ToText() << ": no method \"" << listener << '"';
}

void CheckListeners(const SceneObject& root, const std::string& file) {
    root.Visit(Inactive::Include, [&](SceneObject& object) {
        for (Component* component : object.Components())
            for (const char* field : {"onClick", "onValueChanged", "onEndEdit"})
                CheckListener(*component, field, file);
    });
}

}  // namespace

// Everything that authors made, with each unbound reference, unknown name, method and missing picture.
TEST(Content, HasNoProblems) {
    TestGame game;
    for (const char* folder : {"/scenes", "/templates"}) {
        std::string path = Folders::Content() + folder;
        for (const std::string& file : Files::ListWithSubfolders(path)) {
            if (!file.ends_with(".json")) continue;
            std::vector<std::string> problems;
            std::string name = std::string(folder + 1) + "/" + file;
            try {
                auto read = Template::Read(*Files::Read(path + "/" + file), name, &problems);
                CheckListeners(*read->Root(), name);
            } catch (const std::exception& error) {
                problems.push_back(name + ": " + error.what());
            }
            for (const std::string& problem : problems) ADD_FAILURE() << problem;
        }
    }
}

// The same for templates in bundles, which use the pictures of others as well. Problems are logged, and so
// fail the test.
TEST(Content, HasNoProblemsInBundles) {
    TestGame game;
    std::map<std::string, std::shared_ptr<AssetBundle>> bundles;
    for (const auto& entry : std::filesystem::directory_iterator(Folders::Content() + "/bundles")) {
        std::string name = entry.path().filename(), file = game.folder / name;
        AssetBundle::Pack(entry.path(), file);
        bundles[name] = AssetBundle::Open(file);
    }
    for (const auto& [name, bundle] : bundles)
        for (const std::string& asset : bundle->Names())
            if (auto read = bundle->Load<Template>(asset)) CheckListeners(*read->Root(), name + "/" + asset);
}
