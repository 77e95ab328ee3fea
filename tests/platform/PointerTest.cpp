/*
 * Sends presses, moves and taps through a simulated game and checks which objects hear of them,
 * from plain hit tests to buttons and scroll views. Layouts are given as JSON and hang around the
 * middle of the screen, which is (960, 540) unless a test sets another size. The reporters add
 * what they hear to `events`, and TakeEvents hands that out and empties it. The list outlives a
 * test, so tests that read it call TakeEvents once at the start.
 */
#include <gtest/gtest.h>

#include "platform/draw/Camera.h"
#include "platform/ui/BoxCollider.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Input.h"
#include "platform/ui/ScrollView.h"
#include "support/TestGame.h"

namespace {

std::vector<std::string> events;

void NoteEvent(const std::string& what, const SceneObject& object) {
    events.push_back(what + " " + object.name.substr(0, object.name.find('(')));  // without "(Clone)"
}
// A PointerEvent refers to the state of the press, so this copy goes on to show later moves, after
// the handler has returned.
PointerEvent lastEvent;

// Notes what it is told, with its object's name.
class PressReporter : public Component,
                      public PointerDownHandler,
                      public PointerUpHandler,
                      public PointerExitHandler,
                      public PointerClickHandler {
public:
    CLASS(PressReporter, Component)
    void OnPointerDown(PointerEvent event) override { Note("down", event); }
    void OnPointerUp(PointerEvent event) override { Note("up", event); }
    void OnPointerExit(PointerEvent event) override { Note("exit", event); }
    void OnPointerClick(PointerEvent event) override { Note("click", event); }

private:
    void Note(const std::string& what, const PointerEvent& event) {
        NoteEvent(what, *object);
        lastEvent = event;
    }
};
REGISTER_CLASS(PressReporter)

class ClickReporter : public Component, public PointerClickHandler {
public:
    // Has no handler for down or up, so those go on to an object further up.
    CLASS(ClickReporter, Component)
    void OnPointerClick(PointerEvent) override { NoteEvent("click", *object); }
};
REGISTER_CLASS(ClickReporter)

class StubbornButton : public Button {
public:
    // Does not call Button's own handler, so nothing here asks whether it is interactable.
    CLASS(StubbornButton, Button)
    void OnPointerClick(PointerEvent) override { events.push_back("stubborn"); }
};
REGISTER_CLASS(StubbornButton)

std::vector<std::string> TakeEvents() {
    // Leaves an empty list behind, so the next check sees only newer events.
    return std::exchange(events, {});
}
using Events = std::vector<std::string>;

}  // namespace

// `lower` lies under `upper`; both are hit in the middle of the screen.
TEST(Taps, ReachTheTopmostTargetThatTakesThem) {
    struct Case {
        std::string upper, takes;
    };
    // What cannot be seen may still take taps: a clear color or an alpha of 0 changes nothing. An
    // object that is not interactable swallows the tap instead of passing it on. At 120 aside, the
    // square still reaches the middle when turned by 45 degrees, as half its diagonal is 141;
    // unturned at 150 it ends 50 short.
    const Case cases[] = {
        {R"("Image": {})", "upper"},
        {R"("Image": {}, "active": false)", "lower"},
        {R"("Image": {"tapTarget": false})", "lower"},
        {R"("Image": {"color": "#FFFFFF00"})", "upper"},
        {R"("Image": {}, "CanvasGroup": {"alpha": 0})", "upper"},
        {R"("Image": {}, "CanvasGroup": {"blocksTaps": false})", "lower"},
        {R"("Image": {}, "CanvasGroup": {"interactable": false})", "upper"},
        {R"("Image": {}, "pos": [150, 0])", "lower"},
        {R"("Image": {}, "pos": [120, 0], "rotation": 45)", "upper"},  // a corner reaches into the middle
        {R"("Image": {}, "scale": 0)", "lower"},
        {R"("Image": {}, "Canvas": {})", "upper"},  // a canvas within a canvas is a part of it
        {R"("Image": {}, "Canvas": {"order": -1})", "lower"},
        {R"("Image": {}, "Canvas": {"enabled": false})", "lower"},
    };
    for (const Case& c : cases) {
        // A new game for each case, so that neither objects nor an earlier tap can affect the next
        // one.
        TestGame game;
        TakeEvents();
        game.Make(R"({ "size": [500, 500], "children": [
            { "name": "lower", "size": [200, 200], "Image": {}, "PressReporter": {} },
            { "name": "upper", "size": [200, 200], "PressReporter": {}, )" +
                  c.upper + "}]}");
        game.TapAt({960, 540});
        EXPECT_EQ(TakeEvents(), (Events{"down " + c.takes, "up " + c.takes, "click " + c.takes})) << c.upper;
    }
}

TEST(Taps, GoByCanvasOrderAndThenByHierarchy) {
    TestGame game;
    // With equal orders, the canvas later in the hierarchy lies on top.
    for (auto [name, order] : {std::pair("first", 5), {"second", 5}, {"third", 1}}) {
        SceneObject* canvas = SceneObject::Create(name);
        canvas->AddComponent<Canvas>()->order = order;
        canvas->AddComponent<Image>();
    }
    auto hit = [] { return EventSystem::HitTest({10, 10})->name; };
    EXPECT_EQ(hit(), "second");
    // Puts it below "first", which has the same order; "third" stays lowest because of its order.
    game.Find("second")->SetAsFirstSibling();
    EXPECT_EQ(hit(), "first");
    game.Find("third")->GetComponent<Canvas>()->order = 6;
    EXPECT_EQ(hit(), "third");
}

TEST(Taps, AreCutOffByMasks) {
    TestGame game;
    game.Make(R"({ "size": [100, 100], "Mask": {}, "children": [
        { "name": "cut", "size": [300, 300], "Image": {} },
        { "name": "free", "size": [300, 50], "Image": { "maskable": false } }]})");
    // The mask reaches from 490 to 590 in height, so "cut" is hit at 580 but not at 600, although
    // it is 300 high itself.
    EXPECT_EQ(EventSystem::HitTest({960, 580})->name, "cut");
    EXPECT_EQ(EventSystem::HitTest({960, 600}), nullptr);
    // Not maskable, so it can be hit 140 to the right of the middle, where the mask ends at 50.
    EXPECT_EQ(EventSystem::HitTest({1100, 540})->name, "free");
}

// A finger needs 130 pixels here, and the small buttons have 40.
TEST(Taps, BesideSmallButtonsReachTheNearest) {
    struct Case {
        std::string what, ground, beside;  // which is drawn above the buttons
        Vector2 point;
        std::string takes;
    };
    const std::string paper = R"("size": [1000, 600], "Image": {})",
                      small = R"("size": [40, 40], "Image": {})", above = small + R"(, "pos": [0, 50])";
    // Half of 130 is 65, so a button of 40 is reached at 60 from its middle but not at 70. Between
    // the two buttons, which are 80 apart, the border is at 40. On a ground that is a button
    // itself the reach is shorter: 45 still counts, 60 does not. A side of 130 or more gets
    // nothing extra, so 5 beside the large button is the ground.
    const Case cases[] = {
        {"within reach", paper, "", {0, 60}, "first"},
        {"out of reach", paper, "", {0, 70}, "ground"},
        {"nearer to the first one", paper, "", {35, 0}, "first"},
        {"nearer to the second one", paper, "", {45, 0}, "second"},
        {"on something large that can be pressed, too", paper + R"(, "Button": {})", "", {0, 45}, "first"},
        {"farther off on that", paper + R"(, "Button": {})", "", {0, 60}, "ground"},
        {"where there is nothing", "", "", {0, 60}, "first"},
        {"on another picture", "", above, {0, 40}, "first"},
        {"on another button", "", above + R"(, "Button": {})", {0, 40}, "beside"},
        {"on a thing that feels taps", "", above + R"(, "PressReporter": {})", {0, 40}, "beside"},
        {"when it is covered", paper, small, {0, 40}, "ground"},
        {"outside of the list that it is in", R"("size": [50, 50], "Mask": {})", "", {0, 40}, ""},
        {"when it is large", paper, "", {-205, 0}, "ground"},
        {"when it is rotated", paper, "", {270, 30}, "needle"},
        {"farther from its side", paper, "", {240, 60}, "ground"},
        {"beyond its end", paper, "", {371, 71}, "ground"},
    };
    for (const Case& c : cases) {
        TestGame game;
        // An empty ground has neither size nor image, so there is nothing to hit between the
        // buttons.
        std::string ground = c.ground.empty() ? "" : c.ground + ", ";
        std::string beside = c.beside.empty() ? "" : R"(, { "name": "beside", )" + c.beside + " }";
        // The needle is turned by 45 degrees, and its sides are treated apart. (270, 30) is 42
        // from its long axis and within 65; (240, 60) is 85 away and is not. (371, 71) is on the
        // axis but 100 from the middle, past the end at 90, and the long side gets no extra reach.
        game.Make(R"({ "name": "ground", )" + ground + R"("children": [
            { "name": "first", "size": [40, 40], "Image": {}, "Button": {} },
            { "name": "second", "pos": [80, 0], "size": [40, 40], "Image": {}, "Button": {} },
            { "name": "large", "pos": [-300, 0], "size": [180, 180], "Image": {}, "Button": {} },
            { "name": "needle", "pos": [300, 0], "size": [180, 20], "rotation": 45, "Image": {}, "PressReporter": {}, "FingerTarget": {} })" +
                  beside + "]}");
        SceneObject* hit = EventSystem::HitTest(Vector2{960, 540} + c.point);
        EXPECT_EQ(hit ? hit->name.substr(0, hit->name.find('(')) : "", c.takes) << c.what;
    }
}

// The first tap meets a door of 200 x 200; the second follows after a quarter of a second.
TEST(QuickTaps, AreBothMeantForWhatTheFirstHasMet) {
    // `answer` changes the scene between the taps, as a game would in reply to the first. An empty
    // `takes` means that the second tap must be dropped, not passed to what lies below.
    struct Case {
        std::string what;
        std::function<void(SceneObject& door, SceneObject& sign)> answer;  // to the first tap
        Vector2 second;                                                    // from the middle of the door
        std::string takes;
    };
    auto stays = [](SceneObject&, SceneObject&) {};
    auto goes = [](SceneObject& door, SceneObject&) { door.SetActive(false); };
    auto moves = [](SceneObject& door, SceneObject&) { door.SetAnchoredPosition({0, 400}); };
    // The door then covers 15 to 215, so a tap at 0 misses it and one at 60 meets it.
    auto movesAside = [](SceneObject& door, SceneObject&) { door.SetAnchoredPosition({115, 0}); };
    // Hidden and shown again it counts as something new, though it is the same object in the same
    // place.
    auto isNew = [](SceneObject& door, SceneObject&) { door.SetActive(false), door.SetActive(true); };
    auto isNewAside = [=](SceneObject& door, SceneObject& sign) {
        isNew(door, sign), movesAside(door, sign);
    };
    auto isTaken = [](SceneObject& door, SceneObject&) {
        door.SetParent(SceneObject::Create("hand", door.Parent()));
    };
    auto getsSign = [](SceneObject&, SceneObject& sign) { sign.SetActive(true); };
    // The second tap counts if it meets the door as the first one did, or something beside the
    // door's old place. The sign covers 80 to each side, so 95 meets the open edge of the door,
    // while -70 meets only the sign, which the first tap could not mean. At (110, 60) the shelf
    // has ended and just the wall is left, so nothing is told.
    const Case cases[] = {
        {"it stays", stays, {0, 0}, "door"},
        {"it goes", goes, {0, 0}, ""},
        {"it goes, and the finger slips", goes, {30, 20}, ""},
        {"it moves", moves, {0, 0}, ""},
        {"it moves aside", movesAside, {0, 0}, ""},
        {"it moves aside, and the finger follows", movesAside, {60, 0}, "door"},
        {"it is shown anew", isNew, {0, 0}, ""},
        {"it is shown anew aside, and the finger follows", isNewAside, {60, 0}, ""},
        {"it now belongs to another", isTaken, {0, 0}, ""},
        {"something new lies above it", getsSign, {0, 0}, ""},
        {"something new lies above a part of it", getsSign, {95, 0}, "door"},
        {"the second touches that alone", getsSign, {-70, 0}, ""},
        {"the second touches what lies beside it", goes, {110, 0}, "shelf"},
        {"the second slips off it", goes, {110, 60}, ""},
    };
    for (const Case& c : cases) {
        TestGame game;
        game.Make(R"({ "name": "wall", "size": [900, 900], "Image": {}, "PressReporter": {}, "children": [
            { "name": "shelf", "pos": [150, 0], "size": [100, 100], "Image": {}, "PressReporter": {} },
            { "name": "door", "size": [200, 200], "Image": {}, "PressReporter": {} },
            { "name": "sign", "size": [160, 160], "active": false, "Image": {}, "PressReporter": {} }]})");
        // Where the second tap lies beyond the door's edge at 100, the first is moved to 90: still
        // on the door, but close to the second.
        Vector2 first = Vector2{960, 540} + (c.second.x > 100 ? Vector2{90, 0} : Vector2());
        game.TapAt(first);
        c.answer(*game.Find("door"), *game.Find("sign"));
        // Drops the events of the first tap; what follows concerns the second.
        TakeEvents();
        game.Run(0.25_s);
        game.TapAt(Vector2{960, 540} + c.second);
        Events taken = TakeEvents();
        EXPECT_EQ(taken.empty() ? "" : taken.back(), c.takes.empty() ? "" : "click " + c.takes) << c.what;

        // Long enough for the next tap to stand by itself. Each object here reports, so whichever
        // is hit gives down, up and click.
        game.Run(0.4_s);
        game.TapAt(Vector2{960, 540} + c.second);
        EXPECT_EQ(TakeEvents().size(), 3u) << c.what << ": after a pause the tap counts";
    }
}

TEST(Press, TellsTheFirstObjectUpwardWithAHandlerOfThatKind) {
    TestGame game;
    TakeEvents();
    // The picture has no handler. Looking upward, down and up pass the item, which takes only
    // clicks, and end at the root, while the click stops at the item.
    game.Make(R"({ "name": "root", "size": [400, 400], "PressReporter": {}, "children": [
        { "name": "item", "size": [200, 200], "ClickReporter": {}, "children": [
            { "name": "picture", "size": [100, 100], "Image": {} }]}]})");
    game.Tap("picture");
    EXPECT_EQ(TakeEvents(), (Events{"down root", "up root", "click item"}));
}

TEST(Press, EndsWhereItBegan) {
    TestGame game;
    TakeEvents();
    game.Make(R"({ "children": [
        { "name": "a", "pos": [-200, 0], "size": [100, 100], "Image": {}, "PressReporter": {} },
        { "name": "b", "pos": [200, 0], "size": [100, 100], "Image": {}, "PressReporter": {} }]})");
    game.Press("a");
    // Leaves a for b. The exit is told once, and the second move adds nothing.
    game.MovePointer({1160, 540});
    game.MovePointer({1170, 540});
    EXPECT_EQ(TakeEvents(), (Events{"down a", "exit a"}));
    // The event names what is under the pointer now, though b itself is told nothing.
    EXPECT_EQ(lastEvent->object->name, "b");
    game.MovePointer({1150, 530});
    EXPECT_EQ(lastEvent->position, (Vector2{1150, 530})) << "stays current after the handler returned";
    EXPECT_EQ(lastEvent->pressPosition, (Vector2{760, 540}));
    // The up goes to where the press began. No click follows, as the finger is elsewhere by now.
    game.Release();
    EXPECT_EQ(TakeEvents(), (Events{"up a"}));

    game.Press("a");
    // Takes effect with the next frame, which ends the press with an up but no click.
    Input::ReportCancel();
    game.Frame();
    EXPECT_EQ(TakeEvents(), (Events{"down a", "up a"})) << "a cancelled press is no click";
}

TEST(Press, SurvivesTheEndOfWhatWasPressed) {
    TestGame game;
    TakeEvents();
    SceneObject* item =
        game.Make(R"({ "name": "item", "size": [100, 100], "Image": {}, "PressReporter": {} })");
    game.Press("item");
    // The press must let go of its target; the release then has nobody to tell.
    item->Destroy();
    game.Release();
    EXPECT_EQ(TakeEvents(), (Events{"down item"}));
}

TEST(Press, ReachesTheWorldBehindTheUI) {
    TestGame game;
    TakeEvents();
    SceneObject::Create("camera")->AddComponent<Camera>();
    for (auto [name, z] : {std::pair("far", 20.0f), {"near", 10.0f}, {"deaf", 5.0f}}) {
        SceneObject* object = SceneObject::Create(name);
        object->SetPosition({0, 0, z});
        object->AddComponent<BoxCollider>()->size = {100, 100};
        // The nearest box gets no handler, so a tap must go through it to the next one behind.
        if (z > 5) object->AddComponent<PressReporter>();
    }
    game.TapAt({1000, 540});
    EXPECT_EQ(TakeEvents(), (Events{"down near", "up near", "click near"}));

    std::vector<std::string> all;
    // Lists the boxes from near to far, with or without handlers.
    for (BoxCollider* box : BoxCollider::AllUnder({1000, 540})) all.push_back(box->object->name);
    EXPECT_EQ(all, (Events{"deaf", "near", "far"}));

    // The UI lies before the world: this picture keeps the tap, although it has no handler to
    // tell.
    game.Make(R"({ "size": [200, 200], "Image": {} })");
    game.TapAt({1000, 540});
    EXPECT_EQ(TakeEvents(), Events());
}

TEST(Button, IsClickedOnlyWhileInteractable) {
    TestGame game;
    int clicks = 0;
    game.Make(R"({ "name": "group", "CanvasGroup": {}, "children": [
        { "name": "button", "size": [100, 100], "Image": {}, "Button": {} },
        { "name": "own", "size": [100, 100], "pos": [0, 200], "Image": {}, "StubbornButton": { "interactable": false }}]})");
    Button* button = game.Find("button")->GetComponent<Button>();
    button->OnClick += Action([&] { ++clicks; });

    game.Tap("button");
    // Click runs the handlers without a pointer and tells whether there was one.
    EXPECT_TRUE(EventSystem::Click(button->object));
    EXPECT_EQ(clicks, 2);

    // The group's setting holds for the buttons below it.
    game.Find("group")->GetComponent<CanvasGroup>()->interactable = false;
    game.Tap("button");
    EXPECT_TRUE(EventSystem::Click(button->object)) << "a handler took it, though it did nothing";
    EXPECT_EQ(clicks, 2);
    EXPECT_FALSE(EventSystem::Click(game.Find("group")));

    TakeEvents();
    // Neither its own setting nor that of its group keeps the click from the handler; only
    // Button's handler asks for them.
    game.Tap("own");
    EXPECT_EQ(TakeEvents(), Events{"stubborn"}) << "an own handler hears every click";
}

TEST(Button, ShowsThatItIsPressed) {
    TestGame game;
    SceneObject* object = game.Make(R"({ "name": "button", "size": [100, 100], "Image": {}, "Button": {} })");
    Image* image = object->GetComponent<Image>();
    game.Press("button");
    EXPECT_LT(image->stateTint.r, 0.9f);
    // The finger has left while still pressing, so the button must look as it did before.
    game.MovePointer({10, 10});
    EXPECT_EQ(image->stateTint, Color::White);
    game.Release();

    auto pressed = std::make_shared<Sprite>();
    // With a picture for this state, the picture changes instead of the tint.
    object->GetComponent<Button>()->sprites.pressed = pressed;
    game.Press("button");
    EXPECT_EQ(image->stateSprite, pressed);
    EXPECT_EQ(image->stateTint, Color::White);
    EXPECT_EQ(image->sprite, nullptr) << "its own picture stays what it was";
}

TEST(Button, GivesWayUnderTheFingerButTakesTapsAllOver) {
    TestGame game({.width = 960, .height = 540, .draw = true});
    game.Make(R"({ "name": "button", "size": [200, 200], "Image": {}, "Button": {} })");
    // The screen is half as wide as usual, so the 200 units are 100 pixels, from 430 to 530.
    auto edge = [&] { return game.Picture().At(431, 270).r; };  // just inside
    game.Press("button");
    EXPECT_LT(edge(), 0.1f);
    // The pressed button is drawn smaller and no longer covers this pixel, but must still be hit
    // there, or a tap at the edge would be lost.
    EXPECT_TRUE(EventSystem::HitTest({431, 270}));
    game.Release();
    // Gives it time to grow back to full size.
    game.Run(0.3_s);
    EXPECT_GT(edge(), 0.9f);
}

TEST(ScrollView, MovesItsContentWithoutClickingIt) {
    TestGame game;
    game.Make(
        R"({ "name": "view", "size": [400, 300], "Image": {}, "ScrollView": { "horizontal": false }, "children": [
        { "name": "content", "at": "stretchTop", "size": [0, 900], "children": [
            { "name": "button", "at": "top", "size": [400, 300], "Image": {}, "Button": {} }]}]})");
    int clicks = 0;
    game.Find("button")->GetComponent<Button>()->OnClick += Action([&] { ++clicks; });
    ScrollView* view = game.Find("view")->GetComponent<ScrollView>();
    std::vector<float> reported;
    view->OnScrolled += Callback<Vector2>([&](Vector2 position) { reported.push_back(position.y); });

    // The first way is too short for a drag. The second goes sideways, which this view does not
    // scroll. In both cases the press remains a tap.
    for (Vector2 slip : {Vector2{0, 5}, {-70, 5}}) {
        game.PressAt({960, 500});
        game.MovePointer(Vector2{960, 500} + slip);
        EXPECT_EQ(view->NormalizedPosition(), (Vector2{0, 1})) << "it cannot follow " << slip.x;
        game.Release();
    }
    EXPECT_EQ(clicks, 2) << "a finger that slips still taps";
    EXPECT_TRUE(reported.empty());

    game.PressAt({960, 500});
    // Goes sideways as well as up, but only the upward part may move the content.
    game.MovePointer({1060, 560});
    game.MovePointer({1060, 620});
    game.Release();
    EXPECT_EQ(clicks, 2);
    EXPECT_FLOAT_EQ(game.Find("content")->AnchoredPosition().x, 0);
    // There is 900 - 300 = 600 to scroll, so moving up by 120 leads from 1 to at most 0.8.
    EXPECT_LT(view->NormalizedPosition().y, 0.81f);
    // The content may glide on after the release. Once it rests, the last report must match the
    // place where it stopped.
    game.Run(3_s);
    EXPECT_FLOAT_EQ(reported.back(), view->NormalizedPosition().y);

    // 1 is the top and 0 the bottom, where the content has moved up by the full 600.
    view->SetVerticalPosition(0);
    EXPECT_FLOAT_EQ(game.Find("content")->AnchoredPosition().y, 600);
    // Far more than there is to scroll, so the view stops at the top.
    Input::ReportWheel(100);
    game.Frame();
    EXPECT_FLOAT_EQ(view->NormalizedPosition().y, 1);

    view->SetVerticalPosition(0.25f);
    // Now lower than the view. The old place makes no sense any more, and the content must go back
    // to the top.
    game.Find("content")->SetHeight(200);
    game.Frame();
    EXPECT_EQ(view->NormalizedPosition(), (Vector2{0, 1})) << "no room to scroll";
    EXPECT_FLOAT_EQ(game.Find("content")->AnchoredPosition().y, 0);
}

TEST(ScrollView, LeavesDragsThatItCannotFollowToTheOneAround) {
    TestGame game;
    game.Make(
        R"({ "name": "page", "size": [600, 600], "Image": {}, "ScrollView": { "horizontal": false, "content": "pageContent" }, "children": [
        { "name": "pageContent", "at": "stretchTop", "size": [0, 1200], "children": [
            { "name": "row", "at": "top", "size": [600, 600], "Image": {}, "ScrollView": { "vertical": false, "content": "rowContent" }, "children": [
                { "name": "rowContent", "at": "left", "size": [1200, 600] }]}]}]})");
    ScrollView* row = game.Find("row")->GetComponent<ScrollView>();
    // Drags from the middle, where both views lie, and returns 1 for each content that has moved:
    // x for the row, y for the page around it.
    auto drag = [&](Vector2 way) {
        game.PressAt({960, 540});
        game.MovePointer(Vector2{960, 540} + way);
        game.Release();
        game.Run(3_s);
        return Vector2{game.Find("rowContent")->AnchoredPosition().x < 0 ? 1.0f : 0.0f,
                       game.Find("pageContent")->AnchoredPosition().y > 0 ? 1.0f : 0.0f};
    };
    EXPECT_EQ(drag({-100, 20}), (Vector2{1, 0}));
    // Back to the start, so that the second drag shows whether the row moves again.
    row->SetHorizontalPosition(0);
    EXPECT_EQ(drag({-20, 100}), (Vector2{0, 1}));
}

TEST(ScrollView, IsScrolledByItsBar) {
    TestGame game;
    SceneObject* list = game.Load("list");  // 500 high
    SceneObject* content = game.Find("list/content");
    game.Frame();
    // The bar is hidden until the content is higher than the view.
    EXPECT_FALSE(game.IsShown("verticalBar")) << "nothing to scroll";

    SceneObject::Create("row", content)->SetSize({700, 1000});
    game.Frame();
    game.Press("verticalBar");
    // With 500 of 1000 in view, the handle is 250 high and its middle starts 125 above the center.
    // Going down 100 of the free 250 scrolls by 0.4, from 1 to 0.6.
    game.MovePointer({960 + 391, 540 + 125 - 100});
    game.Release();
    EXPECT_NEAR(list->GetComponent<ScrollView>()->NormalizedPosition().y, 0.6f, 0.01f);
}
