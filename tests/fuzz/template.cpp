/*
 * Builds objects from each input, updates them, copies them, updates again and destroys them, so
 * that a bad reference between objects shows as a crash. A JsonError is the one refusal that is
 * accepted. Objects and per-game state are cleared after every input, so that none influences the
 * next.
 */
#include <filesystem>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/object/Component.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Template.h"
#include "platform/reflect/Json.h"

// Any text is either refused or gives a template that can be copied, woken, copied again and destroyed.

ENUM(FuzzSide, Left = -1, Middle, Right)

struct FuzzNode {
    std::string name;
    Ref<SceneObject> object;
    // Nodes hold further nodes, so a reference to an object can lie at any depth.
    std::vector<std::shared_ptr<FuzzNode>> nodes;
    std::shared_ptr<FuzzNode> next;
    FIELDS(name, object, nodes, next)
};

// Offers references in several forms: to objects, to its own class, to the base class, in a list
// and inside nested records.
class Fuzz : public Component {
public:
    CLASS(Fuzz, Component)
    FIELDS(number, a, side, color, time, place, numbers, b, objects, node, row, text)
    OPTIONAL(b)

    int number = 0;
    Ref<SceneObject> a;
    FuzzSide side = FuzzSide::Middle;
    Color color;
    Seconds time;
    Vector2 place;
    std::vector<float> numbers;
    Ref<Fuzz> b;
    std::vector<Ref<SceneObject>> objects;
    FuzzNode node;
    Ref<Component> row;
    std::shared_ptr<class TextAsset> text;
};
REGISTER_CLASS(Fuzz)

// Two templates that the text may start from or refer to.
static void ProvideContent() {
    Folders::Content() = (std::filesystem::temp_directory_path() / "fuzz-template").string();
    // The folder is set on every call, but the files are written once per process: exchange
    // returns the former value, false only the first time.
    static bool isWritten = false;
    if (std::exchange(isWritten, true)) return;
    auto write = [](const std::string& name, const char* text) {
        Files::Write(Folders::Content() + "/templates/" + name + ".json", text);
    };
    // The second builds on the first, refers to it from a component it inherits, and nests it once
    // more as a child.
    write("t", R"({"Fuzz": {"objects": ["a"]}, "children": [{"name": "a", "Fuzz": [{}, {}]}]})");
    write(
        "u",
        R"({"template": "t", "a/Fuzz": {"b": "template:t"}, "children": [{"name": "b", "template": "t"}]})");
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    ProvideContent();
    Log::SetQuiet(true);
    std::vector<std::string> problems;
    try {
        std::string_view text(reinterpret_cast<const char*>(data), size);
        // The problems are collected but not looked at; a template that has some is still built.
        SceneObject* object = Instantiate(Template::Read(text, "fuzz", &problems));
        Lifecycle::RunUpdates();
        Instantiate(object, object);
        Lifecycle::RunUpdates();
        object->ToWorld({1, 2, 3});
        object->Destroy();
    } catch (const JsonError&) {
    }
    // Stands outside the try block so that it also runs after a refusal.
    Lifecycle::DestroyAll();
    PerGameBase::EndAll();
    return 0;
}
