/*
 * Checks how a touchable object tells taps from drags, how it animates and how large its touch
 * area is. The first three tests use TouchedThing, which records the calls it gets, inside
 * TouchGame, whose object lies at (960, 540) and is initialised on construction. Animations are
 * checked by running the game to just before and just after their expected end.
 */
#include "hidden_object/level/BaseUI.h"

#include <gtest/gtest.h>

#include "platform/base/Time.h"
#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"
#include "support/TestGame.h"

namespace {

class TouchedThing : public BaseUI {
public:
    CLASS(TouchedThing, BaseUI)

    void Clicked(PointerEvent event) override {
        calls += "clicked ";
        // Passed on to the base class because the animation it starts is checked below; Drag and
        // Dragged just record.
        Super::Clicked(event);
    }
    void Drag(PointerEvent) override { ++drags; }
    void Dragged(PointerEvent) override { calls += "dragged "; }

    std::string calls;
    int drags = 0;
};
REGISTER_CLASS(TouchedThing)

struct TouchGame : TestGame {
    TouchedThing& thing = *Make(R"({"name": "thing", "size": [200, 200], "Image": {}, "TouchedThing": {}})")
                               ->GetComponent<TouchedThing>();
    TouchGame() { thing.Init(); }
    SceneObject& Object() const { return *thing.object; }
};

}  // namespace

TEST(BaseUI, TellsTapsFromDrags) {
    struct Case {
        const char* name;
        Vector2 way;
        const char* calls;
        bool isDrag;
    };
    // The limit lies between 5 and 6 pixels. At 500 the pointer is far outside the object, which
    // reaches 100 from its middle, and neither a click nor a drag is reported.
    const Case cases[] = {
        {"a finger that trembles", {5, 0}, "clicked ", false},
        {"a drag", {6, 0}, "dragged ", true},
        {"a finger that left the object", {500, 0}, "", false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TouchGame game;
        game.Press("thing");
        game.MovePointer(Vector2{960, 540} + c.way);
        game.Run(0.2_s);
        game.Release();
        EXPECT_EQ(game.thing.calls, c.calls);
        EXPECT_EQ(game.thing.drags > 0, c.isDrag);
    }
}

TEST(BaseUI, AnswersInRealTimeAndEndsAtItsOwnScale) {
    TouchGame game;
    game.Object().SetLocalScale({2, 2, 2});
    // Init ran in the constructor before the object was scaled. It runs again so that 2 counts as
    // the object's own scale, to which the animation has to return.
    game.thing.Init();
    Time::SetScale(0);  // a level stands still while it is explained
    game.thing.Clicked(nullptr);
    game.Run(0.1_s);
    EXPECT_NE(game.Object().LocalScale().x, 2);
    EXPECT_TRUE(game.thing.isAnimating);
    game.Run(0.3_s);
    EXPECT_EQ(game.Object().LocalScale(), Vector3(2, 2, 2));
    EXPECT_FALSE(game.thing.isAnimating);
}

TEST(BaseUI, FliesToItsDestinationAndBack) {
    for (bool isMovingBack : {false, true}) {
        TouchGame game;
        bool hasArrived = false;
        Vector2 destination{960, 540 + 750};
        game.thing.AnimateToDestination(
            destination, [&] { hasArrived = true; }, isMovingBack);
        game.Run(1.6_s);  // the way itself takes half a second
        EXPECT_FALSE(hasArrived);
        game.Run(0.1_s);
        EXPECT_TRUE(hasArrived);
        EXPECT_EQ(game.Object().Position(), Vector3(destination));
        // The flag is compared as a number: the object ends at scale 0, or at 1 when isMovingBack
        // is set.
        EXPECT_EQ(game.Object().LocalScale().x, isMovingBack);

        game.thing.RestoreStartPosition();
        EXPECT_EQ(game.Object().Position(), Vector3(960, 540));
    }
}

TEST(BaseUI, FliesEquallyFastOnEveryCanvas) {
    // The goal is 750 away, as in the test above, so the same window of 1.6 to 1.7 s has to hold
    // for both canvas modes at both scales.
    for (CanvasMode mode : {CanvasMode::Overlay, CanvasMode::Camera})
        for (float scale : {1.0f, 0.5f}) {
            SCOPED_TRACE(EnumName(mode) + std::to_string(scale));
            TestGame game({.width = 960, .height = 540});
            SceneObject::Create("camera")->AddComponent<Camera>();
            SceneObject* level = game.Make(R"({"children": [{"name": "thing", "BaseUI": {}}]})");
            SceneObject* goal = game.Make(R"({"pos": [750, 0]})");
            Canvas::Of(level)->mode = mode;
            level->SetLocalScale({scale, scale, 1});
            // A frame passes so that mode and scale are in effect before the flight begins.
            game.Frame();
            bool hasArrived = false;
            game.Get<BaseUI>("thing").AnimateToDestination(goal, [&] { hasArrived = true; });
            game.Run(1.6_s);
            EXPECT_FALSE(hasArrived);
            game.Run(0.1_s);
            EXPECT_TRUE(hasArrived);
        }
}

TEST(BaseUI, StaysLargeEnoughForAFinger) {
    struct Case {
        const char* image;
        Vector2 touched;
    };
    // Both objects are 20 x 40. The one whose image keeps its aspect gets a collider of 150 x 150;
    // the other gets one of the object's size.
    const Case cases[] = {
        {R"({"sprite": "spark", "keepAspect": true})", {150, 150}},
        {R"({"sprite": "spark"})", {20, 40}},
    };
    for (const Case& c : cases) {
        TestGame game;
        SceneObject* object = game.Make(
            std::string(R"({"size": [20, 40], "BoxCollider": {}, "BaseUI": {}, "Image": )") + c.image + "}");
        EXPECT_EQ(object->GetComponent<BoxCollider>()->size, c.touched);
    }
}
