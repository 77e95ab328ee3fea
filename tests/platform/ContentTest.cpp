/*
 * Reads the authored content from disk and turns each problem into a test failure, going on to the
 * next file or bundle. Scenes and templates are read as loose JSON, then bundles are packed and
 * their templates loaded with the needed bundles open, and pictures are parsed last. Both template
 * tests use CheckListeners to walk the object tree and look up the methods bound to widget events.
 * Problems in bundles are taken from the log, which is emptied after each bundle.
 */
#include <gtest/gtest.h>

#include "platform/assets/AssetBundle.h"
#include "platform/assets/BundleManifest.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/draw/Svg.h"
#include "platform/object/Template.h"
#include "support/TestGame.h"

namespace {

// "UIPanelShop.ShowTab(true)", bound to a widget's event, has to name a method that exists.
void CheckListener(Component& widget, std::string_view field, const std::string& file) {
    const ClassInfo& info = widget.GetClass();
    const FieldInfo* found = info.record().Find(field);
    // A component without such a field, or with one that is not text, has no listener to check.
    if (!found || found->type->kind != TypeInfo::Kind::Text) return;
    std::string listener = ToString(*found->type, found->In(info.start(&widget)));
    size_t dot = listener.find('.');
    if (listener.empty()) return;

    const ClassInfo* receiver = ClassInfo::Find(listener.substr(0, dot));
    // In "UIPanelShop.ShowTab(true)" the dot is at 11 and the parenthesis at 19, so 19 - 11 - 1 =
    // 7 characters give "ShowTab". The receiver and the dot are tested first, since the last part
    // needs both.
    bool isKnown = receiver && dot != listener.npos &&
                   !OverloadsOf(*receiver, listener.substr(dot + 1, listener.find('(') - dot - 1)).empty();
    if (!isKnown) ADD_FAILURE() << file << ": " << widget.ToString() << ": no method \"" << listener << '"';
}

void CheckListeners(const SceneObject& root, const std::string& file) {
    // Inactive objects are visited too, as a closed panel binds its listeners just the same.
    root.Visit(Inactive::Include, [&](SceneObject& object) {
        for (Component* component : object.Components())
            for (const char* field : {"onClick", "onValueChanged", "onEndEdit"})
                CheckListener(*component, field, file);
    });
}

// Joins the entries of level Error and above, one a line, and empties the log, so the next call
// reports new ones only. The text is empty if there were none.
std::string TakeErrors() {
    std::string errors;
    for (const Log::Entry& entry : Log::Entries())
        if (entry.level >= Log::Level::Error) errors += entry.text + "\n";
    Log::Clear();
    return errors;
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
            // Problems arrive in two ways, gathered by Read in the list or thrown. Catching within
            // the loop lets the next file be read after a broken one.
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

// The same for templates in bundles. Players have only those open that the list in `assetbundles` says they
// need.
TEST(Content, HasNoProblemsInBundles) {
    TestGame game;
    auto fileOf = [&](const std::string& bundle) { return (game.folder / bundle).string(); };
    std::vector<std::string> names = Files::ListFolders(Folders::Content() + "/bundles");
    // Packed before one is opened, because the list is itself in a bundle and a bundle may need
    // another that comes later.
    for (const std::string& name : names)
        AssetBundle::Pack(Folders::Content() + "/bundles/" + name, fileOf(name));
    auto list = AssetBundle::Open(fileOf("assetbundles"))->Load<DataAsset>("assetbundlemanifest");
    auto manifest = std::dynamic_pointer_cast<BundleManifest>(list);
    ASSERT_TRUE(manifest) << TakeErrors();
    for (const std::string& name : names) {
        std::vector<std::string> needed = manifest->AllDependencies(name);
        std::vector<std::shared_ptr<AssetBundle>> open;
        for (const std::string& other : needed) open.push_back(AssetBundle::Open(fileOf(other)));
        // Goes in last, after what it needs, so open.back() is the bundle being checked.
        open.push_back(AssetBundle::Open(fileOf(name)));
        for (const std::string& asset : open.back()->Names())
            if (auto read = open.back()->Load<Template>(asset))
                CheckListeners(*read->Root(), name + "/" + asset);
        if (std::string errors = TakeErrors(); !errors.empty())
            ADD_FAILURE() << errors << "Does assetbundlemanifest.json name all that " << name << " needs?";
        // Were these left open, the next bundle could find something there that its own entry in
        // the list fails to name.
        for (const auto& bundle : open) bundle->Close();
    }
}

// Most pictures are only read when a screen asks for them by name.
TEST(Content, HasNoProblemsInPictures) {
    for (const std::string& file : Files::ListWithSubfolders(Folders::Content())) {
        if (!file.ends_with(".svg") || file.find("pictures/") == file.npos) continue;
        try {
            Svg::Read(*Files::Read(Folders::Content() + "/" + file));
        } catch (const std::exception& error) {
            ADD_FAILURE() << file << ": " << error.what();
        }
    }
}
