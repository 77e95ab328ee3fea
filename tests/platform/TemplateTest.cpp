/*
 * Builds objects from JSON texts and checks the fields, references, transforms and messages that
 * come out. The component types at the top supply the kinds of fields, and the fixture's Make
 * reads a text and returns a living copy of it. Templates that a text refers to by name must first
 * be written into the content folder of the test game. Mistakes in the text itself are collected
 * in a list, while those in template files reach the log and are matched there by ExpectError.
 */
#include "platform/object/Template.h"

#include <gtest/gtest.h>

#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/object/Scenes.h"
#include "support/TestGame.h"

ENUM(TestMood, Calm, Cheerful)

struct TestTab {
    std::string label;
    Ref<SceneObject> page;
    FIELDS(label, page)
};

// With a single field, this component can be written in short form: "TestLabel": "Hello" sets text
// without naming it.
class TestLabel : public Component {
public:
    CLASS(TestLabel, Component)
    FIELDS(text)
    std::string text = "none";
};
REGISTER_CLASS(TestLabel)

class TestIconLabel : public TestLabel {
public:
    CLASS(TestIconLabel, TestLabel)
    FIELDS(number, icon)
    int number = 0;
    // Bound by its name: a child called "icon" fills it when the template says nothing about it.
    Ref<SceneObject> icon;
};
REGISTER_CLASS(TestIconLabel)

class TestBase : public Component {
public:
    CLASS(TestBase, Component)
    FIELDS(speed)
    float speed = 1;
    // Being pure virtual, this keeps TestBase from being made on its own; a template that names it
    // gets a problem instead of a component.
    virtual void Abstract() = 0;
};
REGISTER_CLASS(TestBase)

class TestPanel : public TestBase {
public:
    // What is listed as OPTIONAL may stay null in silence. For title and frame a problem is
    // reported unless a fitting child is found or the template sets them to null.
    CLASS(TestPanel, TestBase)
    FIELDS(mood, color, delay, size, numbers, title, frame, ownLabel, row, items, tabs, extra, shared)
    OPTIONAL(ownLabel, row, extra)

    TestMood mood = TestMood::Calm;
    Color color;
    Seconds delay;
    Vector2 size;
    std::vector<int> numbers;
    Ref<TestLabel> title, ownLabel, row;
    Ref<SceneObject> frame, extra;
    std::vector<Ref<SceneObject>> items;
    std::vector<TestTab> tabs;
    // Held through a pointer, so copying the pointer alone would let two panels change the same
    // record; a copied panel needs a record of its own.
    std::shared_ptr<TestTab> shared;

    // Left out of FIELDS, so no template can set it and its value comes from Awake alone.
    std::string titleWhenAwake;
    void Abstract() override {}

protected:
    // Notes what title leads to at this very moment, which shows whether references and the
    // label's own text are in place before Awake runs.
    void Awake() override { titleWhenAwake = title ? title->text : ""; }
};
REGISTER_CLASS(TestPanel)

namespace {

class TemplateTest : public testing::Test {
protected:
    // The members are constructed before this body runs, so the folder of the game exists although
    // it is declared further down.
    TemplateTest() { Folders::Content() = (game.folder / "content").string(); }

    // The name may contain slashes: "parts/button" becomes templates/parts/button.json, and the
    // same name without the ending is what other templates use.
    static void WriteTemplate(const std::string& name, const std::string& text) {
        Files::Write(Folders::Content() + "/templates/" + name + ".json", text);
    }
    // The name "test" given here begins the problem messages and also names the copy,
    // "test(Clone)". Problems are added to the list, not replaced, so a test that makes several
    // objects has to empty it in between.
    SceneObject* Make(const std::string& text) {
        auto made = Template::Read(text, "test", &problems);
        return Instantiate(made);
    }
    // Joins the problems, one on each line, and leaves the list empty by exchanging it, so the
    // next call reports only what has come up since.
    std::string Problems() {
        std::string all;
        for (const std::string& problem : std::exchange(problems, {})) all += problem + "\n";
        return all;
    }

    TestGame game;
    std::vector<std::string> problems;
};

TEST_F(TemplateTest, FieldsTakeWhatTheirTypesSuggest) {
    auto* panel = Make(R"({"TestPanel": {
        "speed": 2.5, "mood": "Cheerful", "color": "#FF000080", "delay": 0.5, "size": [3, 4], "numbers": [1, 2],
        "title": "head", "frame": null, "items": ["b", "below/c"], "shared": {"label": "x", "page": "b"},
        "tabs": [{"label": "first", "page": "b"}, {"label": "second"}], "enabled": false},
        "children": [{"name": "head", "TestLabel": "Hello"}, {"name": "frame"},
                     {"name": "b"}, {"name": "below", "children": [{"name": "c"}]}]})")
                      ->GetComponent<TestPanel>();
    EXPECT_EQ(Problems(), "");
    EXPECT_EQ(panel->speed, 2.5f);
    EXPECT_EQ(panel->mood, TestMood::Cheerful);
    // The last two hex digits are the alpha value: 80 is 128 of 255.
    EXPECT_FLOAT_EQ(panel->color.a, 128 / 255.0f);
    EXPECT_EQ(panel->delay, Seconds(0.5));
    EXPECT_EQ(panel->size, (Vector2{3, 4}));
    EXPECT_EQ(panel->numbers, (std::vector{1, 2}));
    EXPECT_EQ(panel->titleWhenAwake, "Hello") << "set before Awake";
    // There is a child called "frame", so without the explicit null the field would have bound
    // itself to it.
    EXPECT_EQ(panel->frame, nullptr) << "unbound on purpose";
    EXPECT_FALSE(panel->IsEnabled());
    // References lead into the copy, also those in lists and records.
    SceneObject* b = panel->object->Find("b");
    EXPECT_EQ(panel->items, (std::vector<Ref<SceneObject>>{b, panel->object->Find("below/c")}));
    EXPECT_EQ(panel->tabs[0].page, b);
    EXPECT_EQ(panel->shared->page, b);
}

TEST_F(TemplateTest, CopiesShareNothingThatTheyCanChange) {
    // The object has no children, so title and frame are closed with null; otherwise both would be
    // reported as unbound.
    SceneObject* first =
        Make(R"({"TestPanel": {"title": null, "frame": null, "shared": {"label": "a"}, "numbers": [1]}})");
    auto* panel = first->GetComponent<TestPanel>();
    panel->speed = 7;
    SceneObject* outside = SceneObject::Create("outside");
    panel->extra = outside;
    auto* copy = Instantiate(panel);
    copy->shared->label = "b";
    copy->numbers.push_back(2);
    EXPECT_EQ(panel->shared->label, "a");
    EXPECT_EQ(panel->numbers.size(), 1u);
    EXPECT_EQ(copy->speed, 7) << "a living object is copied as it is now";
    // The outside object is not part of what is copied, so the copy refers to the same one instead
    // of getting its own.
    EXPECT_EQ(copy->extra, outside);
    EXPECT_EQ(copy->object->name, "test(Clone)(Clone)");
}

TEST_F(TemplateTest, UnsetReferencesBindThemselves) {
    // Three objects come close to "title": the first differs in case, the second has no TestLabel,
    // and only the third has both the name and the component. The search therefore compares case,
    // looks at deeper levels and passes over children that do not fit.
    auto* panel = Make(R"({"TestLabel": "own", "TestPanel": {}, "children": [
        {"name": "Title", "TestLabel": "wrong case"},
        {"name": "deep", "children": [{"name": "title"}, {"name": "title", "TestLabel": "right"}, {"name": "frame"}]}
    ]})")
                      ->GetComponent<TestPanel>();
    EXPECT_EQ(Problems(), "");
    EXPECT_EQ(panel->title->text, "right");
    EXPECT_EQ(panel->frame, panel->object->Find("deep/frame"));
    // No child is called "ownLabel"; the label on the panel's own object fills the field.
    EXPECT_EQ(panel->ownLabel->text, "own");
    // Nothing is called "extra" either, but being optional it stays null without a problem.
    EXPECT_EQ(panel->extra, nullptr);
}

TEST_F(TemplateTest, OthersCanStartFromIt) {
    WriteTemplate("parts/button",
                  R"({"size": [200, 80], "children": [{"name": "label", "TestLabel": "OK"}]})");
    WriteTemplate(
        "panel",
        R"({"TestPanel": {"speed": 3, "title": null}, "children": [{"name": "first", "template": "parts/button"}]})");
    // Keys with slashes reach into children that come from the template: "first/label/TestLabel"
    // changes the label within the button within the panel. The plain "TestPanel" key adds to the
    // panel of the template, and "children" adds further objects to those already there.
    SceneObject* object = Make(R"({
        "template": "panel", "first/label/TestLabel": "Leave", "first/pos": [5, 6], "first/label/TestPanel": {"frame": null},
        "TestPanel": {"mood": "Cheerful"},
        "children": [{"name": "frame"}, {"template": "parts/button", "size": [10, 10]}, {"name": "title", "TestLabel": "t"}]
    })");
    EXPECT_EQ(Problems(), "");
    auto* panel = object->GetComponent<TestPanel>();
    // The component is named in the template and in the text but exists once: speed 3 comes from
    // the first, the mood from the second.
    EXPECT_EQ(object->GetComponents<TestPanel>().size(), 1u);
    EXPECT_EQ(panel->speed, 3);
    EXPECT_EQ(panel->mood, TestMood::Cheerful);
    EXPECT_EQ(panel->frame, object->Find("frame")) << "the template left it open";
    EXPECT_EQ(panel->title, nullptr) << "the template closed it";
    EXPECT_EQ(object->name, "test(Clone)");
    EXPECT_EQ(object->Find("first/label")->GetComponent<TestLabel>()->text, "Leave");
    EXPECT_EQ(object->Find("first")->AnchoredPosition(), (Vector2{5, 6}));
    // Only the position was given from outside, so the size still is the one from parts/button.
    EXPECT_EQ(object->Find("first")->SizeDelta(), (Vector2{200, 80}));
    // This child has no name of its own and takes the last part of its template's name, "button".
    EXPECT_EQ(object->Find("button")->SizeDelta(), (Vector2{10, 10}));
    EXPECT_EQ(object->Find("button/label")->GetComponent<TestLabel>()->text, "OK");
    // The file panel.json has no frame by itself, so this is logged for it even though the object
    // starting from it supplies one.
    game.ExpectError("panel.json: line 1: panel (TestPanel): nothing is called 'frame'");
}

TEST_F(TemplateTest, ADerivedComponentTakesThePlaceOfItsBase) {
    WriteTemplate("answer", R"({ "TestLabel": { "text": "Yes" } })");
    WriteTemplate("question", R"({ "TestPanel": {}, "children": [
        { "name": "frame", "children": [{ "name": "title", "template": "answer" }] }] })");
    // The path keys go on saying "frame" after the renaming, while in the finished copy the same
    // child is found under "paper".
    SceneObject* copy = Instantiate(Template::Read(R"({
        "template": "question",
        "frame/name": "paper",
        "frame/title/TestIconLabel": { "number": 2 },
        "frame/title/children": [{ "name": "icon" }]
    })",
                                                   "test"));
    SceneObject* title = copy->Find("paper/title");
    auto label = title->GetComponent<TestIconLabel>();
    ASSERT_TRUE(label);
    // The TestIconLabel has replaced the TestLabel from "answer" instead of joining it, and has
    // taken over its text, "Yes".
    EXPECT_EQ(title->Components().size(), 1u);
    EXPECT_EQ(label->text, "Yes");
    EXPECT_EQ(label->number, 2);
    EXPECT_EQ(label->icon, title->Find("icon"));
    // The field is declared as a reference to TestLabel, which the derived component satisfies.
    EXPECT_EQ(copy->GetComponent<TestPanel>()->title, label);
}

TEST_F(TemplateTest, ReferencedTemplatesLiveAsLongAsTheCopies) {
    WriteTemplate("row", R"({"TestLabel": "a row"})");
    auto* panel =
        Make(
            R"({"TestPanel": {"title": null, "frame": null, "row": "template:row", "items": ["template:row"]}})")
            ->GetComponent<TestPanel>();
    EXPECT_EQ(Problems(), "");
    ASSERT_TRUE(panel->row);
    // Both fields name the same template and lead to one shared object, not to a copy each.
    EXPECT_EQ(panel->items[0], panel->row->object);
    // The referenced object serves as a pattern: it is inactive, FindAll does not return it, and
    // Instantiate makes a usable copy from it.
    EXPECT_FALSE(panel->row->object->IsActive());
    EXPECT_TRUE(SceneObject::FindAll("row").empty());
    EXPECT_EQ(Instantiate(panel->row)->text, "a row");
    // A Ref turns null when its object is gone, which makes it fit to watch the end of the
    // pattern. The panel was what kept the pattern alive; the copy made above does not.
    Ref<SceneObject> row = panel->row->object;
    panel->object->Destroy();
    game.Frame();
    EXPECT_FALSE(row);
}

TEST_F(TemplateTest, ObjectMembersSetTheTransform) {
    struct Case {
        const char* text;
        Rect rect;  // in a parent of 200 x 100, from its lower left
    };
    // By default a child sits in the middle: a width of 20 in 200 starts at 90. Named places move
    // the pivot along, so "topLeft" with pos 5, 5 puts the top at 105 and the lower edge at 95.
    // Along a stretched side the size is added to the parent's, so 0 gives 200. Margins run left,
    // bottom, right, top: 200 - 1 - 3 = 196 wide and 100 - 2 - 4 = 94 high. In the last case the
    // half turn and the mirroring cancel each other.
    const Case cases[] = {
        {R"("size": [20, 10])", {90, 45, 20, 10}},
        {R"("pos": [5, 5], "size": [20, 10], "at": "topLeft")", {5, 95, 20, 10}},
        {R"("pos": [0, 0], "size": [20, 10], "at": "right", "pivot": [0, 0])", {200, 50, 20, 10}},
        {R"("size": [0, 30], "at": "stretchBottom")", {0, 0, 200, 30}},
        {R"("margins": [1, 2, 3, 4], "at": "stretch")", {1, 2, 196, 94}},
        {R"("at": [0.5, 0, 1, 1])", {100, 0, 100, 100}},
        {R"("size": [20, 10], "scale": 2)", {80, 40, 40, 20}},
        {R"("size": [20, 10], "rotation": 180, "scale": [-1, -1])", {90, 45, 20, 10}},
    };
    for (const Case& c : cases) {
        SceneObject* child =
            Make(R"({"size": [200, 100], "children": [{)" + std::string(c.text) + "}]}")->Child(0);
        Vector3 corners[4];
        child->GetWorldCorners(corners);
        // The parent is centred on the world's origin, so adding half its size, 100 and 50,
        // measures from its lower left corner. Corner 0 is the lower left one and corner 2 the
        // upper right.
        EXPECT_NEAR(corners[0].x + 100, c.rect.x, 0.001) << c.text;
        EXPECT_NEAR(corners[0].y + 50, c.rect.y, 0.001) << c.text;
        EXPECT_NEAR(corners[2].x - corners[0].x, c.rect.width, 0.001) << c.text;
        EXPECT_NEAR(corners[2].y - corners[0].y, c.rect.height, 0.001) << c.text;
    }
    EXPECT_EQ(Problems(), "");
}

TEST_F(TemplateTest, ProblemsNameFileAndLineAndStopNothing) {
    struct Case {
        const char* text;  // on line 2
        const char* problem;
    };
    // Each text may cause just one problem, as the loop counts them. That is why the panels close
    // frame and title with null wherever these are not the point of the case.
    const Case cases[] = {
        {R"("TestPnel": {})", "'TestPnel' is neither a member nor a component"},
        {R"("Template": {})", "'Template' is neither"},
        {R"("TestBase": {})", "TestBase is only the base of other components"},
        {R"("TestLabel": {"txt": ""})", "TestLabel has no field 'txt'"},
        {R"("TestLabel": {"text": [1]})", "expected a text"},
        {R"("TestPanel": {"title": null})", "test (TestPanel): nothing is called 'frame'"},
        {R"("TestPanel": {"frame": null, "title": "frame"})",
         "'title' finds nothing fitting that is called 'frame'"},
        {R"("TestPanel": {"frame": null, "title": "template:none"})", "called 'template:none'"},
        {R"("TestPanel": {"frame": null, "title": null, "mood": "Angry"})", "unknown name"},
        {R"("TestPanel": {"frame": null, "title": null, "tabs": [{"lable": ""}]})",
         "'tabs' has no field 'lable'"},
        {R"("TestPanel": {"frame": null, "title": null, "numbers": 3})", "expected a list for 'numbers'"},
        {R"("at": "middle")", "there is no place 'middle'"},
        {R"("pos": [1])", "too few numbers"},
        {R"("children": {})", "expected a list of objects"},
        {R"("children": [3])", "expected an object"},
        {R"("template": "none")", "there is no template 'none'"},
        {R"("some/child/pos": [1, 2])", "'test' has no child 'some/child'"},
    };
    for (const Case& c : cases) {
        SceneObject* object = Make("{\n" + std::string(c.text) + ", \"tag\": \"there\"}");
        ASSERT_TRUE(object) << c.text;
        EXPECT_EQ(object->tag, "there");
        // Counted before Problems() is called, since that empties the list.
        EXPECT_EQ(problems.size(), 1u) << c.text;
        std::string problem = Problems();
        EXPECT_TRUE(problem.starts_with("test: line 2")) << problem;
        EXPECT_NE(problem.find(c.problem), problem.npos) << problem;
    }
}

TEST_F(TemplateTest, CopiesAreMadeByName) {
    WriteTemplate("Prefabs/label", R"({"TestLabel": "Hello"})");
    SceneObject* parent = SceneObject::Create("parent");
    auto label = Instantiate<TestLabel>("Prefabs/label", parent);
    ASSERT_TRUE(label);
    EXPECT_EQ(label->text, "Hello");
    EXPECT_EQ(label->object->Parent(), parent);
    // The template exists but lacks the wanted component; below, the misspelt name finds no
    // template at all. Both give null and an error in the log.
    game.ExpectError("no template Prefabs/label with a TestPanel");
    EXPECT_FALSE(Instantiate<TestPanel>("Prefabs/label"));
    game.ExpectError("no template Prefabs/lable");
    EXPECT_FALSE(Instantiate("Prefabs/lable"));
}

TEST_F(TemplateTest, OneThatContainsItselfIsAnError) {
    WriteTemplate("egg", R"({"children": [{"template": "hen"}]})");
    WriteTemplate("hen", R"({"children": [{"template": "egg"}]})");
    // Loading hen loads egg, which asks for hen while that is still being read. The inner request
    // fails with the two errors below, but hen itself is still usable.
    EXPECT_TRUE(Template::Load("hen"));
    game.ExpectError("contains itself");
    game.ExpectError("there is no template 'hen'");
}

TEST_F(TemplateTest, NestedOnesCannotFillTheMemory) {
    std::string ten = "1";
    WriteTemplate("t0", "{}");
    // Each template holds ten of the one before, so t1 has 11 objects with its root, t2 has 111,
    // and t5 with 111111 would already pass the limit. Without a limit t8 would come to more than
    // a hundred million.
    for (int i = 1; i < 9; ++i) {
        std::string child = R"({"template": "t)" + std::to_string(i - 1) + "\"}, ";
        std::string children;
        for (int k = 0; k < 10; ++k) children += child;
        WriteTemplate("t" + std::to_string(i), "{\"children\": [" + children + "]}");
    }
    Template::Load("t8");
    // Looks for the message anywhere in the log and then empties it, so the number of messages
    // does not matter.
    EXPECT_TRUE(Log::Contains("more than 100000 objects"));
    Log::Clear();
}

}  // namespace
