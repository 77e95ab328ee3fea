/*
 * Checks how cameras convert between world, viewport and screen, which camera is the main one, and
 * how screen points are found on flat rectangles that may be rotated. The window sizes are chosen
 * so that a world unit is a round number of pixels and the expected values can be worked out by
 * hand. In screen points, z is the distance from the camera.
 */
#include <gtest/gtest.h>

#include "platform/draw/Camera.h"
#include "support/TestGame.h"

// Compares by distance, as rotations and divisions leave small rounding errors.
static void ExpectNear(Vector3 actual, Vector3 expected, const char* what) {
    EXPECT_LT((actual - expected).Length(), 0.01f)
        << what << ": " << actual.x << ", " << actual.y << ", " << actual.z;
}

TEST(Camera, ConvertsBetweenWorldAndScreen) {
    TestGame game({.width = 1600, .height = 800});
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    // This is half the visible height: 8 units fill 800 pixels, so one unit is 100. The point (11,
    // 9, 2) lies 1 right of the camera, 4 above and 12 in front, which gives (900, 800, 12).
    camera->orthographicSize = 4;
    camera->object->SetPosition({10, 5, -10});

    ExpectNear(camera->WorldToScreen({10, 5, 0}), {800, 400, 10}, "the middle, ten away");
    ExpectNear(camera->WorldToScreen({11, 9, 2}), {900, 800, 12}, "the upper edge");
    ExpectNear(camera->WorldToViewport({2, 1, 0}), {0, 0, 10}, "the lower left");
    ExpectNear(camera->ScreenToWorld({900, 800, 12}), {11, 9, 2}, "back");
    // A canvas has its origin in the middle: (0 - 0.5) * 1920 is -960 and (1 - 0.5) * 1080 is 540.
    ExpectNear(ScreenPoint::ViewportToCanvas({0, 1, 10}, {1920, 1080}), {-960, 540, 0}, "on a canvas");

    // The camera is turned a quarter, so a point one unit above it appears 100 pixels to the
    // right. With a target, the size of the texture replaces that of the window.
    camera->object->SetRotation(90);
    ExpectNear(camera->WorldToScreen({10, 6, 0}), {900, 400, 10}, "a turned camera");
    camera->target = std::make_shared<RenderTexture>(100, 50);
    ExpectNear(camera->WorldToScreen({10, 5, 0}), {50, 25, 10}, "in a texture");
}

TEST(Camera, MainIsTheTaggedOne) {
    TestGame game;
    Camera* first = SceneObject::Create("first")->AddComponent<Camera>();
    Camera* second = SceneObject::Create("second")->AddComponent<Camera>();
    // Without a tagged camera, the first active one serves as main. A tagged one goes before it,
    // but only while it is active.
    EXPECT_EQ(Camera::Main(), first);
    second->object->tag = "MainCamera";
    EXPECT_EQ(Camera::Main(), second);
    second->object->SetActive(false);
    EXPECT_EQ(Camera::Main(), first);
    // Cameras are listed by rising order, so the second, still at 0, now comes first.
    first->order = 1;
    second->object->SetActive(true);
    EXPECT_EQ(Camera::All(), (std::vector<Camera*>{second, first}));
}

TEST(ScreenPoint, FindsPointsOnRotatedRectangles) {
    TestGame game({.width = 800, .height = 800});
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    // One unit is one pixel here, and the card's middle is at (500, 400) on the screen.
    camera->orthographicSize = 400;
    SceneObject* card = SceneObject::Create("card");
    card->SetSize({100, 100});
    card->SetPosition({100, 0, 20});

    Vector2 local;
    Vector3 world;
    EXPECT_TRUE(ScreenPoint::ToLocal(card, {540, 410}, camera, local));
    ExpectNear(local, {40, 10, 0}, "not rotated");
    // Turned by 60 degrees, the card looks half as wide, as cos 60 is 0.5. 20 pixels from its
    // middle are thus 40 on the card; 30 would be 60, beyond its edge at 50.
    card->SetLocalRotation({0, 60, 0});
    EXPECT_TRUE(ScreenPoint::ToLocal(card, {520, 410}, camera, local));
    ExpectNear(local, {40, 10, 0}, "half as wide, rotated away");
    EXPECT_TRUE(ScreenPoint::IsInside(card, {520, 410}, camera));
    EXPECT_FALSE(ScreenPoint::IsInside(card, {530, 410}, camera));
    EXPECT_TRUE(ScreenPoint::ToWorld(card, {520, 410}, camera, world));
    // The depth is left out of the comparison, because on the tilted card it differs from that of
    // the middle.
    ExpectNear(Vector3(world.x, world.y), {120, 10, 0}, "in the world");

    card->SetLocalRotation({0, 90, 0});
    // The line of sight runs along the card's plane, so there is no single point to return.
    EXPECT_FALSE(ScreenPoint::ToWorld(card, {500, 400}, camera, world)) << "seen from its edge";

    // Without a camera, the world is the screen.
    card->SetLocalRotation({});
    // The card now covers x from 50 to 150 and y from -50 to 50, directly in screen pixels.
    EXPECT_TRUE(ScreenPoint::IsInside(card, {140, 40}, nullptr));
}
