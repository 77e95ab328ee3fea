/*
 * Drives widgets the way a player or a script would and compares what their listeners heard. Each
 * test has its own TestGame, gets objects from JSON or loads ready ones, then taps, types, drags
 * or calls setters. Listeners append a line to a list for each call, so one comparison checks the
 * number, the values and the order of calls. Several lists are emptied with std::exchange as they
 * are compared, so the next part starts from nothing.
 */
#include <gtest/gtest.h>

#include "platform/ui/EventSystem.h"
#include "platform/ui/Widgets.h"
#include "support/TestGame.h"

namespace {

using Lines = std::vector<std::string>;
// The panels are built from JSON and the test holds no pointer to them, so they report through
// this shared list. It outlives a single test, which is why the test clears it before making
// anything.
Lines called;

// Its methods take nothing, a bool, a float and a string, one for each kind of argument the
// content passes. Only OnClose adds the title, which is how the test tells the near panel from the
// far one.
class ListeningPanel : public Component {
public:
    CLASS(ListeningPanel, Component)
    FIELDS(title)
    METHODS(OnClose, ShowTab, OnVolume, OnName)
    std::string title;
    void OnClose() { called.push_back(title + " closes"); }
    void ShowTab(bool second) { called.push_back(second ? "second tab" : "first tab"); }
    void OnVolume(float volume) { called.push_back("volume " + ToString(volume)); }
    void OnName(std::string name) { called.push_back("name " + name); }
};
REGISTER_CLASS(ListeningPanel)

}  // namespace

// Two panels of the same class exist at once. The widgets below "near" must reach that one, while
// "elsewhere" is no child of it and must reach "far". A written argument, as in ShowTab(true), is
// passed as it stands; without one the widget's new value is passed.
TEST(ContentListener, CallsTheNearestPanelAbove) {
    TestGame game;
    called.clear();
    game.Make(R"({ "ListeningPanel": "far" })");
    game.Make(R"json({ "ListeningPanel": "near", "children": [
        { "name": "close", "Button": { "onClick": "ListeningPanel.OnClose" } },
        { "name": "tab", "Button": { "onClick": "ListeningPanel.ShowTab(true)" } },
        { "name": "toggle", "Toggle": { "onValueChanged": "ListeningPanel.ShowTab" } },
        { "name": "slider", "Slider": { "onValueChanged": "ListeningPanel.OnVolume" } },
        { "name": "field", "InputField": { "onEndEdit": "ListeningPanel.OnName", "textWidget": null } },
        { "name": "nobody", "Button": { "onClick": "UnknownPanel.OnClose" } }]})json");
    game.Make(R"({ "name": "elsewhere", "Button": { "onClick": "ListeningPanel.OnClose" } })");

    EventSystem::Click(game.Find("close"));
    EventSystem::Click(game.Find("tab"));
    EventSystem::Click(game.Find("toggle"));
    game.Find("slider")->GetComponent<Slider>()->SetValue(0.5f);
    InputField* field = game.Find("field")->GetComponent<InputField>();
    // The content listens to onEndEdit, so SetText alone adds nothing. "name Ann" is due once,
    // when the field is deactivated.
    field->Activate();
    field->SetText("Ann");
    field->Deactivate();
    EventSystem::Click(game.Find("elsewhere"));
    EXPECT_EQ(called,
              (Lines{"near closes", "second tab", "second tab", "volume 0.5", "name Ann", "far closes"}));

    // Announced before the click that causes it. No panel of that class exists, so the click has
    // to end in this error instead of a call.
    game.ExpectError("UnknownPanel.OnClose");
    EventSystem::Click(game.Find("nobody"));
}

TEST(ValueWidgets, RaiseOnlyRealChanges) {
    TestGame game;
    Lines heard;
    // A generic lambda, so that one recorder serves the bool, float and string callbacks alike.
    auto note = [&](auto value) { heard.push_back(ToString(value)); };

    Toggle* toggle = game.Load("toggle")->GetComponent<Toggle>();
    toggle->OnValueChanged += Callback<bool>(note);
    // The toggle starts off, so SetOn(false) is no change. SetOn(true) is heard once, its
    // repetition is not, and the silent change to off is not either. The tap then turns it on
    // again, which gives the second "True".
    toggle->SetOn(false);
    toggle->SetOn(true);
    toggle->SetOn(true);
    toggle->SetOnSilently(false);
    game.Tap("toggle");
    EXPECT_EQ(std::exchange(heard, {}), (Lines{"True", "True"}));
    toggle->object->SetActive(false);

    Slider* slider = game.Load("slider")->GetComponent<Slider>();
    slider->OnValueChanged += Callback<float>(note);
    slider->wholeNumbers = true;
    slider->maximum = 10;
    // 0 is the starting value and -5 is clamped to it, so neither is heard. 2.5 rounds to the even
    // 2, and 2.2 is 2 again. 3.5 becomes 4, 50 is clamped to 10, and 11 ends at 10 once more. That
    // leaves 2, 4 and 10.
    for (float value : {0.0f, -5.0f, 2.5f, 2.2f, 3.5f, 50.0f, 11.0f}) slider->SetValue(value);
    slider->SetValueSilently(3);
    slider->SetValue(3);
    // A lower maximum limits what Value() returns at once, here 3 to 2, yet listeners hear nothing
    // of it.
    slider->maximum = 2;
    EXPECT_EQ(slider->Value(), 2);
    EXPECT_EQ(std::exchange(heard, {}), (Lines{"2", "4", "10"}));
    slider->object->SetActive(false);

    InputField* field = game.Load("input")->GetComponent<InputField>();
    field->OnValueChanged += Callback<std::string>(note);
    field->SetText("");
    field->SetText("a");
    field->SetText("a");
    field->SetTextSilently("b");
    field->SetText("b");
    EXPECT_EQ(std::exchange(heard, {}), Lines{"a"});
}

TEST(ToggleGroup, KeepsExactlyOneOn) {
    TestGame game;
    SceneObject* tabs = game.Make(R"({ "name": "tabs", "ToggleGroup": {}, "children": [
        { "name": "a", "pos": [-200, 0], "size": [100, 100], "Image": {}, "Toggle": { "group": "tabs" } },
        { "name": "b", "pos": [0, 0], "size": [100, 100], "Image": {}, "Toggle": { "group": "tabs" } },
        { "name": "c", "pos": [200, 0], "size": [100, 100], "Image": {}, "Toggle": { "group": "tabs" } }]})");
    ToggleGroup* group = tabs->GetComponent<ToggleGroup>();
    // The content turns none of the three on. After one frame the group must have chosen the
    // first.
    game.Frame();
    EXPECT_EQ(group->Active()->object->name, "a") << "content left all off";

    Lines heard;
    // Each listener also asks the group who is active. When b is tapped, a reports "off" first,
    // and by then the group must already name b, so a listener never sees the old state.
    for (Toggle* toggle : group->Toggles())
        toggle->OnValueChanged += Callback<bool>([&heard, group, toggle](bool on) {
            heard.push_back(toggle->object->name + (on ? " on" : " off") + ", active " +
                            group->Active()->object->name);
        });
    game.Tap("a");
    EXPECT_EQ(heard, Lines()) << "the only one stays on";
    game.Tap("b");
    EXPECT_EQ(std::exchange(heard, {}), (Lines{"a off, active b", "b on, active b"}));
    // A silent change still moves the group's choice from b to c, but neither the one going off
    // nor the one coming on is heard.
    game.Find("c")->GetComponent<Toggle>()->SetOnSilently(true);
    EXPECT_EQ(heard, Lines());
    EXPECT_EQ(group->Active()->object->name, "c");
}

TEST(Slider, StaysInPlaceUntilItsValueIsAPixelFurther) {
    TestGame game;
    Slider* slider = game.Load("slider")->GetComponent<Slider>();
    auto handleAt = [&](float value) {
        slider->SetValueSilently(value);
        game.Frame();
        return slider->handle->Position().x;
    };
    // Over a way of 416 units, a step of 0.0002 is about 0.08 units and must leave the handle
    // exactly where it was. A step of 0.003 is about 1.25 units, which lies within 0.3 of one
    // whole unit.
    float place = handleAt(0.5f);
    EXPECT_EQ(handleAt(0.5002f), place);
    EXPECT_NEAR(handleAt(0.503f), place + 1, 0.3f);
}

TEST(Slider, FollowsTheFinger) {
    TestGame game;
    Slider* slider = game.Load("slider")->GetComponent<Slider>();  // its handle reaches over 416 units
    // The way runs from 960 - 208 to 960 + 208. A press 104 right of the middle is 312 of 416
    // units along it, so 0.75; 104 left of it gives 0.25. The height of the pointer does not
    // matter while dragging, and beyond the end the value stays 0.
    game.PressAt({960 + 104, 540});
    EXPECT_NEAR(slider->Value(), 0.75f, 0.001f);
    game.MovePointer({960 - 104, 700});
    EXPECT_NEAR(slider->Value(), 0.25f, 0.001f);
    game.MovePointer({0, 540});
    EXPECT_EQ(slider->Value(), 0);
    game.Release();

    // The value is 0, so the handle's middle is at 752 and this press is 20 to the right of it.
    // The drag keeps that distance: with the pointer at 980 the handle is at 960, which is 0.5.
    game.PressAt({960 - 208 + 20, 540});
    EXPECT_EQ(slider->Value(), 0) << "taken by its handle it does not jump";
    game.MovePointer({960 + 20, 540});
    EXPECT_NEAR(slider->Value(), 0.5f, 0.001f);
    // Switched off in the middle of a drag, the slider ignores the moves that follow.
    slider->interactable = false;
    game.MovePointer({0, 540});
    EXPECT_NEAR(slider->Value(), 0.5f, 0.001f);
}

TEST(InputField, TakesWhatIsTyped) {
    TestGame game;
    InputField* field = game.Load("input")->GetComponent<InputField>();
    Lines ended;
    field->OnEndEdit += Callback<std::string>([&](std::string text) { ended.push_back(text); });
    field->characterLimit = 6;

    game.Type("lost");
    EXPECT_EQ(field->GetText(), "") << "nobody has touched it yet";
    game.Tap("input");
    struct Step {
        std::string key, typed, text;
    };
    // The limit of 6 counts UTF-16 units. "Zoë" takes 3 and the emoji 2, so a second emoji would
    // need 7 and is refused whole, while "!?" still gets its first character in. The line break is
    // dropped. Left puts the caret before "!", where one Backspace removes the entire emoji.
    const Step steps[] = {
        {"", "Zoë\n", "Zoë"},  {"", "😀", "Zoë😀"},     {"", "😀", "Zoë😀"},  // 2 units each: no room for another
        {"", "!?", "Zoë😀!"},   {"Left", "", "Zoë😀!"}, {"Backspace", "", "Zoë!"}, {"Backspace", "", "Zo!"},
        {"Home", "é", "éZo!"}, {"Delete", "", "éo!"}, {"End", "x", "éo!x"},
    };
    for (const Step& step : steps) {
        // The key comes before the text, so "Home" with "é" moves the caret first and then inserts
        // at the front.
        if (!step.key.empty()) game.Key(step.key);
        if (!step.typed.empty()) game.Type(step.typed);
        EXPECT_EQ(field->GetText(), step.text) << step.key << step.typed;
        EXPECT_EQ(game.TextOf("textWidget"), step.text);
    }
    game.Key("Return");
    game.Type("more");
    EXPECT_EQ(ended, Lines{"éo!x"});

    // The first end came from Return. This tap starts typing again and the one in the corner ends
    // it; Activate starts it a third time and hiding the object ends that.
    game.Tap("input");
    game.TapAt({10, 10});
    field->Activate();
    field->object->SetActive(false);
    EXPECT_EQ(ended.size(), 3u) << "a tap elsewhere and hiding it end the typing too";
}

TEST(Dropdown, ChoosesOneOption) {
    TestGame game;
    game.Make(
        R"({ "name": "dropdown", "size": [300, 80], "Image": {}, "Dropdown": { "options": ["English", "Deutsch"] },
        "children": [
            { "name": "caption", "at": "stretch", "Text": "" },
            { "name": "list", "pos": [0, -200], "size": [300, 300], "Image": {}, "ColumnGroup": {}, "children": [
                { "name": "item", "size": [300, 80], "Image": {}, "Button": {},
                  "children": [{ "name": "label", "at": "stretch", "Text": "" }] }]}]})");
    Dropdown* dropdown = game.Find("dropdown")->GetComponent<Dropdown>();
    std::vector<int> heard;
    dropdown->OnValueChanged += Callback<int>([&](int value) { heard.push_back(value); });
    EXPECT_EQ(game.TextOf("caption"), "English");
    EXPECT_FALSE(game.IsShown("list"));

    // The caption is a child of the dropdown, and a tap on it must open the list. The rows are
    // named by index from zero, so "option 1" is the second one, "Deutsch".
    game.Tap("caption");
    game.Tap("option 1");
    EXPECT_EQ(game.TextOf("caption"), "Deutsch");
    EXPECT_FALSE(game.IsShown("list"));
    dropdown->SetValueSilently(0);
    EXPECT_EQ(game.TextOf("caption"), "English");
    EXPECT_EQ(heard, std::vector<int>{1});

    game.Tap("caption");
    EXPECT_TRUE(game.IsShown("list"));
    game.TapAt({10, 10});
    EXPECT_FALSE(game.IsShown("list"));
}

TEST(Dropdown, OpensAboveWhatComesLater) {
    TestGame game;
    Dropdown* dropdown = game.Load("dropdown")->GetComponent<Dropdown>();
    // Covers nearly the whole screen and is made after the dropdown, but stays hidden until the
    // list is open.
    game.Make(R"({ "name": "later", "size": [1900, 1000], "Image": {}, "active": false })");
    auto open = [&](int count) {
        dropdown->SetOptions(Lines(count, "Chapter"));
        game.Tap("dropdown");
        return game.Find("list")->Size().y;
    };
    // Two rows of 76 and 24 besides make 176. Fifty rows would need 3824, so the list below stops
    // at 440.
    EXPECT_FLOAT_EQ(open(2), 2 * 76 + 24);
    game.Find("later")->SetActive(true);
    // The tap goes to whatever lies on top at that place. It chooses the option only if the open
    // list is above the later object.
    game.Tap("option 1");
    EXPECT_EQ(dropdown->Value(), 1);
    game.Find("later")->SetActive(false);
    EXPECT_FLOAT_EQ(open(50), 440) << "the rest is scrolled to";
}
