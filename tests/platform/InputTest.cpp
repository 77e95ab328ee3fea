/*
 * Feeds raw pointer and key reports to the input code and checks what a game then reads. A report
 * takes effect when the next frame runs, so the tests report first, run a frame and read
 * afterwards. The last test passes the touches through a finger filter and measures pinching and
 * movement on those it lets through.
 */
#include <gtest/gtest.h>

#include "platform/base/Screen.h"
#include "platform/ui/Gestures.h"
#include "platform/ui/Input.h"
#include "support/TestGame.h"

TEST(Input, ShowsEachTouchFromItsBeginningToItsEnd) {
    TestGame game;
    Input::ReportPointer(1, {100, 100}, true);
    Input::ReportPointer(1, {130, 100}, true);
    Input::ReportPointer(1, {130, 100}, false);  // all within one frame

    struct Case {
        TouchPhase phase;
        float movement;
    };
    // The reports of one frame are spread over two: the first shows Began with 130 - 100 = 30 of
    // movement, the second Ended with none. A touch shorter than a frame is thus still seen to
    // begin and to end.
    for (Case c : {Case{TouchPhase::Began, 30}, {TouchPhase::Ended, 0}}) {
        game.Frame();
        ASSERT_EQ(Input::Touches().size(), 1u);
        EXPECT_EQ(Input::Touches()[0].phase, c.phase);
        EXPECT_FLOAT_EQ(Input::Touches()[0].movement.x, c.movement);
    }
    game.Frame();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST(Input, CountsQuickTapsOnOneSpot) {
    TestGame game;
    struct Case {
        Vector2 position;
        double pause;
        int count;
    };
    // The second tap is 10 pixels off after 0.1 seconds and counts as 2. The third is 390 pixels
    // away and starts again at 1, and so does the fourth, which hits the same spot but comes 0.5
    // seconds later.
    const Case cases[] = {
        {{100, 100}, 0.1, 1}, {{110, 100}, 0.1, 2}, {{500, 100}, 0.1, 1}, {{500, 100}, 0.5, 1}};
    for (const Case& c : cases) {
        game.Frame(c.pause);
        game.PressAt(c.position);
        EXPECT_EQ(Input::Touches()[0].tapCount, c.count) << c.position.x << " after " << c.pause;
        game.Release();
    }
}

TEST(Input, TellsAFingerThatSlidesFromOneThatRests) {
    TestGame game;
    Screen::SetSize(2340, 1080, 10);  // so many pixels are a millimetre
    game.PressAt({100, 100});
    struct Case {
        float movement;
        double seconds;
        bool isSliding;
    };
    // Once it slides, it may go slowly.
    const Case cases[] = {{14, 0.1, false}, {2, 0.1, true}, {5, 0.1, true},  {5, 0.1, true},
                          {2, 0.3, false},  {10, 1, false}, {10, 0.1, true}, {0, 0.3, false}};
    float x = 100;
    for (const Case& c : cases) {
        Input::ReportPointer(0, {x += c.movement, 100}, true);
        game.Frame(c.seconds);
        EXPECT_EQ(Input::Touches()[0].isSliding, c.isSliding) << "at " << x;
    }
}

TEST(Input, LetsFingersSlipByMillimetresWhereItKnowsThem) {
    TestGame game;
    struct Case {
        float pixelsPerMillimetre, least, slip;
    };
    // At 10 pixels per millimetre a finger may slip 15 pixels, which is 1.5 millimetres. At 3 that
    // would be 4.5, less than the least of 5, so 5 holds. A density of 0 means unknown and leaves
    // the least.
    for (const Case& c : {Case{0, 5, 5}, {0, 2, 2}, {10, 5, 15}, {3, 5, 5}}) {
        Screen::SetSize(2340, 1080, c.pixelsPerMillimetre);
        EXPECT_EQ(Input::DragThreshold(c.least), c.slip) << c.pixelsPerMillimetre << ", " << c.least;
    }
}

TEST(Input, TellsAKeyOnceHoweverOftenItRepeats) {
    TestGame game;
    for (bool first : {true, false}) {
        // The second pass reports the key down with no release between, which is a repeat: it is
        // typed again but did not go down again.
        Input::ReportKey("Escape", true);
        game.Frame();
        EXPECT_EQ(Input::WentDown("Escape"), first);
        EXPECT_EQ(Input::WentDown("Escape"), first) << "every reader of the frame hears of it";
        EXPECT_TRUE(Input::IsTyped("Escape"));
    }
    game.Frame();
    EXPECT_FALSE(Input::IsTyped("Escape"));
    Input::ReportKey("Escape", false);
    game.Frame();
    Input::ReportKey("Escape", true);
    game.Frame();
    EXPECT_TRUE(Input::WentDown("Escape")) << "again, after it was released";
}

TEST(Gestures, PinchAndMoveByTheFingersThatCount) {
    TestGame game;
    SceneObject* picture = game.Make(R"({ "size": [1000, 1000], "Image": {} })");
    FingerFilter filter;
    filter.requiredObject = picture;

    Input::ReportPointer(1, {900, 500}, true);
    Input::ReportPointer(2, {1000, 500}, true);
    Input::ReportPointer(3, {10, 10}, true);  // beside the picture
    game.Frame();
    EXPECT_EQ(Gestures::PinchRatio(filter.Fingers()), 1);

    Input::ReportPointer(1, {850, 510}, true);
    Input::ReportPointer(2, {1050, 510}, true);
    Input::ReportPointer(3, {500, 10}, true);
    game.Frame();
    // The distance grows from 100 to 200, so the ratio is 2. The sideways moves of -50 and 50
    // cancel out and leave the shared 10. Finger 3 would shift the centre if it counted.
    EXPECT_FLOAT_EQ(Gestures::PinchRatio(filter.Fingers()), 2);
    EXPECT_EQ(Gestures::Center(filter.Fingers()), (Vector2{950, 510}));
    EXPECT_EQ(Gestures::Movement(filter.Fingers()), (Vector2{0, 10}));

    Input::ReportPointer(1, {860, 510}, true);
    Input::ReportPointer(2, {1060, 510}, true);
    game.Frame();
    // Both fingers moved by 10 and stay 200 apart. The ratio compares with the frame before, not
    // with the start of the pinch, so it is 1 again.
    EXPECT_EQ(Gestures::PinchRatio(filter.Fingers()), 1);

    EXPECT_FALSE(Gestures::AreAllLifted(filter.Fingers()));
    Input::ReportPointer(1, {860, 510}, false);
    Input::ReportPointer(2, {1060, 510}, false);
    game.Frame();
    // Lifted fingers are still listed in the frame in which they end.
    EXPECT_EQ(filter.Fingers().size(), 2u);
    EXPECT_TRUE(Gestures::AreAllLifted(filter.Fingers()));
    game.Frame();
    EXPECT_TRUE(Gestures::AreAllLifted(filter.Fingers()));

    // A finger added by its number counts although it began beside the required object.
    filter.AddFinger(3);
    EXPECT_EQ(filter.Fingers().size(), 1u);
    filter.RemoveAllFingers();
    EXPECT_TRUE(filter.Fingers().empty());
}
