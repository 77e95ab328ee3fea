/*
 * Feeds simulated pointers to a picture that can be dragged and pinched, and reads back its local
 * position and scale. Movement is limited by the frame and zoom lies between 1 and 2. Frames pass
 * between the touches, so that gestures see the fingers move.
 */
#include <gtest/gtest.h>

#include "hidden_object/level/DragTranslateCustom.h"
#include "hidden_object/level/PinchScaleCustom.h"
#include "platform/ui/Gestures.h"
#include "platform/ui/Input.h"
#include "support/MetaGame.h"

namespace {

// A picture of 1600 x 800 on the screen of 1920 x 1080, in a frame of 800 x 400 that lies in its middle. Its
// parent is scaled by half, so that all of it can be seen.
struct PictureGame : MetaGame {
    SceneObject* content = Make(R"({ "name": "frame", "size": [800, 400], "children": [
        { "name": "fit", "scale": 0.5, "children": [
            { "name": "picture", "size": [1600, 800], "Image": {},
              "DragTranslateCustom": { "FrameTransform": "frame" },
              "PinchScaleCustom": { "FrameTransform": "frame" } }] }] })");
    // Declared after content because members are initialised in that order, and the picture must
    // exist before it is looked up.
    SceneObject& picture = *Find("picture");

    void Touch(int finger, Vector2 fromMiddle, bool down = true) {
        Input::ReportPointer(finger, Vector2{960, 540} + fromMiddle, down);
    }
    void Pinch(float from, float to) {
        for (float half : {from, to}) {
            Touch(0, {-half, 0});
            Touch(1, {half, 0});
            Frame();
        }
        Touch(0, {-to, 0}, false);
        Touch(1, {to, 0}, false);
        Frame();
    }
};

}  // namespace

TEST(PanZoomGesture, MovesThePictureWithinItsFrame) {
    PictureGame game;
    struct Case {
        float scale, way, moved;
    };
    // The parent's scale of 0.5 turns 100 on the screen into 200 locally. At zoom 2 the picture is
    // 1600 wide on the screen, 400 beyond the frame on either side, so a drag of 500 stops at 800
    // locally.
    const Case cases[] = {{1, 100, 0}, {2, 100, 200}, {2, 500, 800}, {1.5f, 500, 400}, {2, -500, -800}};
    for (const Case& c : cases) {
        game.picture.SetLocalScale({c.scale, c.scale, 1});
        game.picture.SetLocalPosition({});
        game.PressAt({960 - c.way / 2, 540});
        game.MovePointer({960 + c.way / 2, 540});
        game.Release();
        EXPECT_FLOAT_EQ(game.picture.LocalPosition().x, c.moved)
            << "zoomed to " << c.scale << ", by " << c.way;
    }
}

TEST(PanZoomGesture, ZoomsAboutTheFingersWithinLimits) {
    PictureGame game;
    game.Pinch(100, 150);
    EXPECT_FLOAT_EQ(game.picture.LocalScale().x, 1.5f);
    // Tripling the distance from 1.5 would give 4.5, which is held at 2. The next pinch would
    // shrink it to 1/15 and stops at 1.
    game.Pinch(100, 300);
    EXPECT_FLOAT_EQ(game.picture.LocalScale().x, 2);
    game.Pinch(300, 10);
    EXPECT_FLOAT_EQ(game.picture.LocalScale().x, 1);

    // What lies under the fingers stays there.
    Vector3 under{960 - 200, 540, 0}, place = game.picture.ToLocal(under);
    // Zooming to 1.5 about a point 200 left of the middle shifts the picture by 100. The frame
    // allows 200 there, so its limit doesn't disturb the check.
    for (float half : {50, 75}) {
        game.Touch(0, {-200 - half, 0});
        game.Touch(1, {-200 + half, 0});
        game.Frame();
    }
    EXPECT_NEAR(game.picture.ToLocal(under).x, place.x, 0.1f);
}

TEST(PanZoomGesture, RestsWhileAThingIsCarried) {
    PictureGame game;
    Gestures::SetBlocked(true);
    game.Pinch(100, 200);
    EXPECT_EQ(game.picture.LocalScale().x, 1);
}
