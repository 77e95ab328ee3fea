/*
 * Builds small scenes from JSON, lets a frame or Layout::Rebuild settle them, and compares the
 * sizes, places and scales that result. The tests cover groups, content fitters, the canvas,
 * pictures that cover their parent, and text that reports its changes and its preferred size. For
 * groups, Places turns the arrangement of the children into one string, so that a whole row or
 * grid is compared at once. After a change the layout has to run again before the new sizes can be
 * read.
 */
#include <gtest/gtest.h>

#include "platform/base/Screen.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/Text.h"
#include "support/TestGame.h"

namespace {

// Where the children lie: "left,top widthxheight" from the parent's upper left corner.
std::string Places(const SceneObject* parent) {
    std::string places;
    for (SceneObject* child : parent->Children()) {
        // Inactive children take no place in a group, so they have none in the string either.
        if (!child->IsActiveSelf()) continue;
        Rect outer = parent->LocalRect(), own = child->LocalRect();
        // The rectangle is relative to the child's own position, and y grows upwards, so the upper
        // left corner is at own.y + own.height. Below it is subtracted from the parent's top edge:
        // with the top at 100, a corner at 80 is printed as 20.
        Vector3 corner = child->LocalPosition() + Vector3(own.x, own.y + own.height);
        char text[100];
        std::snprintf(text, sizeof(text), "%s%g,%g %gx%g", places.empty() ? "" : "  ", corner.x - outer.x,
                      outer.y + outer.height - corner.y, own.width, own.height);
        places += text;
    }
    return places;
}

}  // namespace

TEST(Layout, ArrangesActiveChildrenInOrder) {
    const std::string three = R"("size": [400, 200], "children": [
        { "size": [50, 20] }, { "size": [100, 40] }, { "active": false, "size": [90, 90] }, { "size": [60, 60] }])";
    struct Case {
        std::string group, places;
    };
    // In the centred row the widths and gaps make 50 + 100 + 60 + 20 = 230, so it starts at (400 -
    // 230) / 2 = 85. At the lower right it starts at 400 - 5 - 210 = 185. In the first grid a
    // third cell would end at 490, beyond the width of 400, so it goes to the next line at 30 + 10
    // = 40.
    const Case cases[] = {
        {R"("RowGroup": { "spacing": 10 })", "0,0 50x20  60,0 100x40  170,0 60x60"},
        {R"("RowGroup": { "spacing": 10, "align": "MiddleCenter" })",
         "85,90 50x20  145,80 100x40  255,70 60x60"},
        {R"("RowGroup": { "align": "LowerRight", "padding": { "right": 5, "bottom": 7 } })",
         "185,173 50x20  235,153 100x40  335,133 60x60"},
        {R"("RowGroup": { "stretchChildren": true, "padding": { "top": 50 } })",
         "0,50 50x150  50,50 100x150  150,50 60x150"},
        {R"("ColumnGroup": { "spacing": -5 })", "0,0 50x20  0,15 100x40  0,50 60x60"},
        {R"("GridGroup": { "cellSize": [150, 30], "spacing": [20, 10] })",
         "0,0 150x30  170,0 150x30  0,40 150x30"},
        {R"("GridGroup": { "cellSize": [50, 50], "columns": 1, "align": "UpperCenter" })",
         "175,0 50x50  175,50 50x50  175,100 50x50"},
    };
    for (const Case& c : cases) {
        TestGame game;
        SceneObject* object = game.Make("{" + c.group + ", " + three + "}");
        game.Frame();
        EXPECT_EQ(Places(object), c.places) << c.group;
    }
}

TEST(Layout, GivesRoomThatIsLeftToFlexibleChildren) {
    TestGame game;
    SceneObject* row = game.Make(R"({ "size": [400, 100], "RowGroup": {}, "children": [
        { "size": [100, 50] },
        { "size": [10, 50], "LayoutElement": { "flexible": 2 } },
        { "size": [10, 50], "LayoutElement": { "flexible": 1, "preferredSize": [30, 0] } },
        { "size": [999, 50], "LayoutElement": { "ignore": true } }]})");
    Layout::Rebuild(row);
    // The fixed child takes 100 and the preferred width 30, which leaves 270 to be shared 2 to 1.
    // That gives 180 here and 30 + 90 = 120 for the next. The 10 in "size" does not count for
    // flexible children, and the ignored child keeps its 999.
    EXPECT_EQ(row->Child(1)->Size().x, 180);
    EXPECT_EQ(row->Child(2)->Size().x, 120);
    EXPECT_EQ(row->Child(3)->Size().x, 999);
}

TEST(Layout, SizesAreFinalInsideTheCall) {
    TestGame game;
    game.Make(
        R"({ "name": "list", "size": [300, 10], "ColumnGroup": { "stretchChildren": true, "spacing": 10 },
        "ContentFitter": {}, "children": [
            { "name": "text", "Text": { "text": "one", "fontSize": 40 }, "ContentFitter": {} },
            { "name": "row", "RowGroup": {}, "ContentFitter": { "width": true }, "children": [
                { "name": "icon", "size": [80, 80] }, { "name": "badge", "size": [20, 20] }]}]})");
    SceneObject* list = game.Find("list");
    Layout::Rebuild(list);
    float line = game.Find("text")->Size().y;
    EXPECT_GT(line, 30);
    // One line of text, the spacing of 10 and the taller of the row's two children. The text and
    // the row must have their sizes before the list can add them up, all within the one call.
    EXPECT_FLOAT_EQ(list->Size().y, line + 10 + 80);

    game.Find("text")->GetComponent<Text>()->SetText("one<br>two<br>three");
    // Rebuilding starts at the text, but the list around it depends on its height and must follow.
    Layout::Rebuild(game.Find("text"));
    EXPECT_NEAR(list->Size().y, line * 3 + 10 + 80, 1) << "what contains it has grown as well";

    // Switching a child off needs no Rebuild: the next frame notices it, and the row shrinks to
    // the badge's 20.
    game.Find("icon")->SetActive(false);
    game.Frame();
    EXPECT_NEAR(list->Size().y, line * 3 + 10 + 20, 1);
    game.Find("icon")->SetActive(true);
    game.Frame();
    EXPECT_NEAR(list->Size().y, line * 3 + 10 + 80, 1);

    game.Find("icon")->SetActive(false);
    game.Find("badge")->SetActive(false);
    game.Frame();
    // The row is still an active child with a height of 0, so the spacing of 10 before it stays.
    EXPECT_NEAR(list->Size().y, line * 3 + 10, 1) << "an empty row takes no room";
}

TEST(Layout, FollowsTheSizeOfLetters) {
    TestGame game({.width = 200, .height = 100, .draw = true});
    SceneObject* box = game.Make(R"({ "size": [300, 10], "Text": "one", "ContentFitter": {} })");
    game.Frame();
    float height = box->Size().y;
    // The field is set directly and no Rebuild is called, so the frames themselves have to notice
    // the new size.
    box->GetComponent<Text>()->fontSize *= 2;
    game.Frames(2);
    EXPECT_NEAR(box->Size().y, height * 2, 1);
}

TEST(Layout, LeavesChildrenAloneWhileSwitchedOff) {
    TestGame game;
    SceneObject* row = game.Make(R"({ "size": [400, 100], "RowGroup": { "spacing": 10 }, "children": [
        { "size": [50, 50] }, { "size": [50, 50] }]})");
    game.Frame();
    row->GetComponent<RowGroup>()->SetEnabled(false);
    row->Child(1)->SetAnchoredPosition({300, -50});
    // A new width would make an active group arrange its children again and undo the position set
    // by hand above.
    row->Child(0)->SetWidth(70);
    game.Frame();
    EXPECT_EQ(row->Child(1)->AnchoredPosition(), (Vector2{300, -50}));

    row->GetComponent<RowGroup>()->SetEnabled(true);
    game.Frame();
    // Switched on again, the group takes both children back: the second starts at 70 + 10 = 80,
    // and at 90 once the spacing is 20.
    EXPECT_EQ(Places(row), "0,0 70x50  80,0 50x50");
    row->GetComponent<RowGroup>()->SetSpacing(20);
    game.Frame();
    EXPECT_EQ(Places(row), "0,0 70x50  90,0 50x50");
}

TEST(Canvas, FitsItsUnitsToTheScreen) {
    struct Case {
        int width, height;
        float match, scale;
        Vector2 size;
    };
    // The scale compares the screen with 1920 x 1080. A match of 0 goes by the width, 1 by the
    // height, and 0.5 multiplies the roots of both: 3840 x 1080 has the ratios 2 and 1, so the
    // scale is the root of 2. The canvas size is the screen size divided by the scale.
    const Case cases[] = {
        {1920, 1080, 0.5f, 1, {1920, 1080}},
        {960, 540, 0.5f, 0.5f, {1920, 1080}},
        {1920, 2160, 0, 1, {1920, 2160}},
        {1920, 2160, 1, 2, {960, 1080}},
        {3840, 1080, 0.5f, 1.4142135f, {2715.29f, 763.6753f}},
    };
    for (const Case& c : cases) {
        TestGame game;
        SceneObject* object = SceneObject::Create("canvas");
        Canvas* canvas = object->AddComponent<Canvas>();
        canvas->match = c.match;
        Screen::SetSize(c.width, c.height);
        game.Frame();
        EXPECT_FLOAT_EQ(canvas->ScaleFactor(), c.scale);
        EXPECT_NEAR(object->Size().x, c.size.x, 0.01f);
        EXPECT_NEAR(object->Size().y, c.size.y, 0.01f);
        // The canvas lies at the middle of the screen, whatever its scale.
        EXPECT_EQ(Vector2(object->Position()), Vector2(float(c.width), float(c.height)) / 2)
            << "screen pixels";
    }
}

TEST(CoverParent, KeepsItsShapeInParentsOfAnyShape) {
    struct Case {
        Vector2 parent;
        float covering, inside;
    };
    // Covering takes the larger of the two ratios, inside the smaller. A parent of 800 x 200 is 4
    // times as wide and 2 times as high as the 200 x 100 child, hence 4 and 2.
    const Case cases[] = {{{400, 200}, 2, 2}, {{800, 200}, 4, 2}, {{100, 200}, 2, 0.5f}};
    for (const Case& c : cases) {
        TestGame game;
        SceneObject* parent = game.Make(R"({ "children": [
            { "name": "covering", "size": [200, 100], "CoverParent": {} },
            { "name": "inside", "size": [200, 100], "CoverParent": { "fit": "Inside" } }] })");
        // The size is set after the children exist, so their scale has to follow the parent.
        parent->SetSize(c.parent);
        game.Frame();
        EXPECT_FLOAT_EQ(game.Find("covering")->LocalScale().x, c.covering) << c.parent.x;
        EXPECT_FLOAT_EQ(game.Find("inside")->LocalScale().x, c.inside) << c.parent.x;
    }
}

TEST(Text, TellsWhenItsContentBecomesDifferent) {
    TestGame game;
    Text* text = game.Make(R"({ "active": false, "size": [200, 50], "Text": "one" })")->GetComponent<Text>();
    std::vector<std::string> heard;
    text->OnChanged += Callback<Text*>([&](Text* changed) { heard.push_back("own " + changed->GetText()); });
    Text::OnAnyChanged() +=
        Callback<Text*>([&](Text* changed) { heard.push_back("any " + changed->GetText()); });
    // Setting the same text again calls no listener, so just the change to "two" is heard, first
    // by the text's own listeners and then by the common ones.
    text->SetText("one");
    text->SetText("two");
    EXPECT_EQ(heard, (std::vector<std::string>{"own two", "any two"}));

    // Also under an inactive object.
    text->SetText("a few words that need several lines");
    // The preferred width is that of the text on one line, while the preferred height is measured
    // with lines broken at the current width of 200.
    float oneLine = text->PreferredWidth(), height = text->PreferredHeight();
    EXPECT_GT(oneLine, 200);
    text->margins.left = 30;
    EXPECT_FLOAT_EQ(text->PreferredWidth(), oneLine + 30);
    // Room for the line, the left margin of 30 and 1 to spare, so the text no longer breaks and
    // needs less than half its former height.
    text->object->SetWidth(oneLine + 31);
    EXPECT_LT(text->PreferredHeight(), height / 2);
}
