/*
 * Draws small scenes and reads pixels back to check what reaches the screen or a camera's target.
 * A test builds a tree, lets the TestGame run frames and then looks at points where a wrong order,
 * clip, fill or scale would show another colour. Two tests let pictures be drawn in the
 * background, so these arrive some frames later. The switch for that is shared by the whole
 * program, which is why they set it back at the end.
 */
#include <gtest/gtest.h>

#include <thread>

#include "platform/draw/Camera.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/SpriteCache.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/routine/Background.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "support/TestGame.h"

namespace {

// Layouts count from the bottom, rows of pixels from the top: in a picture 540 high, 5 from the
// bottom is row 534. The first seven characters are "#" and the colour without its alpha.
std::string ColorAt(const Pixels& picture, int x, int fromBottom) {
    return picture.At(x, picture.height - 1 - fromBottom).ToHex().substr(0, 7);
}

}  // namespace

TEST(FrameRenderer, ShowsWhatTheTreeSays) {
    TestGame game({.width = 960, .height = 540, .draw = true});  // half a pixel a unit
    // A box of 100 units covers 50 pixels in its corner. The green child would be 150 wide but is
    // cut at 50, while the blue one ignores the mask. Nested alphas multiply: 0.5 * 0.5 leaves a
    // quarter of black over red, and 0.75 * 255 is about 191, BF in hexadecimal.
    game.Make(R"({ "at": "stretch", "Image": { "color": "#FF0000" }, "children": [
        { "name": "masked", "at": "bottomLeft", "size": [100, 100], "Mask": {}, "children": [
            { "at": "bottomLeft", "size": [300, 300], "Image": { "color": "#00FF00" } },
            { "at": "bottomLeft", "size": [300, 20], "Image": { "color": "#0000FF", "maskable": false } }] },
        { "name": "faded", "at": "topRight", "size": [100, 100], "CanvasGroup": { "alpha": 0.5 }, "children": [
            { "at": "stretch", "CanvasGroup": { "alpha": 0.5 }, "Image": { "color": "#000000" } }] },
        { "name": "half", "at": "topLeft", "size": [100, 100],
          "Image": { "color": "#FFFFFF", "fillMethod": "Left", "fillAmount": 0.5 } },
        { "name": "clock", "at": "bottomRight", "size": [100, 100],
          "Image": { "color": "#FFFFFF", "fillMethod": "Clockwise", "fillAmount": 0.3 } }]})");
    game.Frame();

    struct Case {
        const char* what;
        int x, y;
        const char* color;
    };
    // The clock has its centre at 935, 25 and fills 0.3 * 360 = 108 degrees from the top. The
    // point at 950, 24 lies just past 90 degrees and is filled; the one at 940, 5 lies at about
    // 166 and is not.
    const Case cases[] = {
        {"inside the mask", 45, 45, "#00FF00"}, {"outside of it", 55, 45, "#FF0000"},
        {"not maskable", 145, 5, "#0000FF"},    {"two groups' alpha", 935, 515, "#BF0000"},
        {"not filled yet", 20, 515, "#FF0000"}, {"filled from the right", 30, 515, "#FFFFFF"},
        {"past three", 950, 24, "#FFFFFF"},     {"before five", 940, 5, "#FF0000"},
        {"before twelve", 930, 40, "#FF0000"},
    };
    Pixels picture = game.Picture();
    for (const Case& c : cases) EXPECT_EQ(ColorAt(picture, c.x, c.y), c.color) << c.what;
}

TEST(FrameRenderer, ShowsGrowingPicturesWithoutAGap) {
    TestGame game({.width = 1920, .height = 1080, .draw = true});
    Background::runsSynchronously = false;
    SceneObject* picture = game.Make(R"({ "size": [100, 100], "Image": "emblem" })");
    game.Frame();
    // After each step the larger drawing may not be ready yet. Something older has to stand in for
    // it, or the black background would show in the middle.
    for (float size : {150.0f, 400.0f, 1000.0f}) {
        picture->SetSize({size, size});
        game.Frame();
        EXPECT_NE(ColorAt(game.Picture(), 960, 540), "#000000") << size;
    }
    Background::runsSynchronously = true;
}

TEST(FrameRenderer, GetsSharpWhenOneDrawingGrowsInSeveralPlaces) {
    TestGame game({.width = 1920, .height = 1080, .draw = true});
    Background::runsSynchronously = false;
    // Three images ask for one sprite in two sizes, two of them fully transparent. At scale 3 they
    // need 900 and 600 pixels, and the smaller request must not keep the larger from being drawn.
    SceneObject* group = game.Make(R"({ "size": [300, 300], "children": [
        { "size": [300, 300], "Image": "emblem" },
        { "size": [300, 300], "Image": { "sprite": "emblem", "color": "#FFFFFF00" } },
        { "size": [200, 200], "Image": { "sprite": "emblem", "color": "#FFFFFF00" } }] })");
    game.Frames(2);
    group->SetLocalScale({3, 3, 1});
    game.Frame();
    const Sprite& emblem = *group->Child(0)->GetComponent<Image>()->sprite;
    // 300 units at scale 3 are 900 pixels on this screen. Divided by the sprite's own width, that
    // is the scale of the drawing to look for.
    auto isSharp = [&] { return Renderer::HasDrawn(emblem, 900 / float(emblem.Width())); };
    EXPECT_FALSE(isSharp());
    // Frames go on while the drawing is made. With at least 2 milliseconds a turn, the wait gives
    // up after two seconds or more.
    for (int i = 0; i < 1000 && !isSharp(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        game.Frame();
    }
    EXPECT_TRUE(isSharp());
    Background::runsSynchronously = true;
}

TEST(FrameRenderer, DrawsShrunkenPicturesOnce) {
    TestGame game({.draw = true});
    // Inactive, so the scene does not draw the picture and the requests come from partOf alone,
    // into an atlas of its own.
    SceneObject* picture = game.Make(R"({ "active": false, "Image": "emblem" })");
    Atlas atlas;
    auto partOf = [&](float scale) {
        return SpriteCache::Find(atlas, *picture->GetComponent<Image>()->sprite, scale, false).part;
    };
    Rect large = partOf(1);
    partOf(0.3f);
    game.Run(0.2_s);  // drawn meanwhile
    Rect shrunken = partOf(0.3f);
    // Asked for at 0.3, the picture is drawn at half size: a quarter would be too small and have
    // to be stretched. The first request starts that drawing, and the later ones find the same
    // place in the atlas.
    EXPECT_NEAR(shrunken.width, large.width / 2, 0.001f);
    EXPECT_EQ(partOf(0.3f), shrunken);
}

TEST(FrameRenderer, ShowsSpritesOfTheWorldWithinACanvas) {
    TestGame game({.width = 100, .height = 100, .draw = true});
    auto white = std::make_shared<Texture>(Pixels{1, 1, {255, 255, 255, 255}});
    SceneObject* canvas = game.Make(R"({ "children": [
        { "name": "above", "pos": [100, 0] }, { "name": "within" }, { "name": "cover", "size": [9999, 9999] }]})");
    for (const char* name : {"above", "within"}) {
        SpriteRenderer* renderer = game.Find(name)->AddComponent<SpriteRenderer>();
        renderer->sprite = Sprite::FromTexture(white);
        renderer->object->SetLocalScale({200, 200, 1});
    }
    game.Find("above")->GetComponent<SpriteRenderer>()->layer = SortingLayer::AboveUI;
    game.Frame();
    EXPECT_EQ(ColorAt(game.Picture(), 50, 50), "#FFFFFF");

    // The cover is last in the tree and hides the sprite within the canvas, seen at 48. At 60 the
    // other sprite still shows, as its sorting layer lies above the UI. Switching off the canvas
    // hides both.
    game.Find("cover")->AddComponent<Image>()->color = Color::Red;
    game.Frame();
    EXPECT_EQ(ColorAt(game.Picture(), 48, 50), "#FF0000");
    EXPECT_EQ(ColorAt(game.Picture(), 60, 50), "#FFFFFF");
    canvas->SetActive(false);
    game.Frame();
    EXPECT_EQ(ColorAt(game.Picture(), 60, 50), "#000000");
}

TEST(FrameRenderer, PutsCanvasesInOrderIntoTheirCamerasTarget) {
    TestGame game({.width = 200, .height = 100, .draw = true});
    auto target = std::make_shared<RenderTexture>(50.0f, 50.0f);
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    camera->target = target;
    camera->background = Color::Blue;

    // Without a camera the canvas lies over the screen, with one it is drawn into that camera's
    // target. The anchors let the box fill the left half, so the right half shows what is behind.
    auto addCanvas = [](int order, Color color, Camera* camera) {
        SceneObject* object = SceneObject::Create("canvas");
        Canvas* canvas = object->AddComponent<Canvas>();
        canvas->order = order;
        canvas->mode = camera ? CanvasMode::Camera : CanvasMode::Overlay;
        canvas->worldCamera = camera;
        SceneObject* box = SceneObject::Create("box", object);
        box->SetAnchors({0, 0}, {0.5f, 1});
        box->AddComponent<Image>()->color = color;
    };
    // Green is added first but has the higher order, so it must cover red. White has the highest
    // order of the three, yet must not show on the screen, since it belongs to the camera.
    addCanvas(2, Color::Green, nullptr);
    addCanvas(1, Color::Red, nullptr);
    addCanvas(9, Color::White, camera);
    game.Frame();

    EXPECT_EQ(ColorAt(game.Picture(), 50, 50), "#00FF00");
    EXPECT_EQ(ColorAt(game.Picture(), 150, 50), "#000000");
    // The target is 50 pixels wide, so 10 lies in the box and 40 on the camera's blue background.
    Pixels inTarget = Renderer::Read(target.get());
    EXPECT_EQ(ColorAt(inTarget, 10, 25), "#FFFFFF");
    EXPECT_EQ(ColorAt(inTarget, 40, 25), "#0000FF");
}

// Wherever the atlas keeps the picture.
TEST(FrameRenderer, MaterialsSeeAWholePictureWhileItFills) {
    TestGame game({.width = 100, .height = 100, .draw = true});
    game.Make(R"({ "name": "bar", "at": "stretch", "Image": { "fillMethod": "Left", "fillAmount": 0.9 } })");
    Image& bar = game.Get<Image>("bar");
    bar.sprite = Sprite::FromTexture(std::make_shared<Texture>(Pixels{1, 1, {255, 255, 255, 255}}));
    bar.material = std::make_shared<Material>();
    // uv.x has to run from 0 to 1 over the whole picture, not over its place in the atlas. The
    // step then lies at pixel 50 of 100, so 40 is black and 60 red.
    bar.material->shader = "vec4 Shade(vec4 color, vec2 uv) { return vec4(step(0.5, uv.x), 0.0, 0.0, 1.0); }";
    game.Frame();
    EXPECT_EQ(ColorAt(game.Picture(), 40, 50), "#000000");
    EXPECT_EQ(ColorAt(game.Picture(), 60, 50), "#FF0000");
}

TEST(FrameRenderer, ShrinksTextsToTheirBoxOnlyWhenAsked) {
    TestGame game({.width = 960, .height = 540, .draw = true});
    // The box reaches from 380 to 580 on the screen.
    auto isPaintedOutside = [&](const std::string& settings) {
        // The settings are pasted into the Text object after its last entry, so they must be empty
        // or begin with a comma.
        SceneObject* box =
            game.Make(R"({ "size": [400, 60], "Text": { "text": "Freischaltungsbedingungen", "wrap": false,
                                          "fontSize": 56, "color": "#FFFFFF")" +
                      settings + " } }");
        game.Frame();
        const Pixels picture = game.Picture();
        // Destroyed before the pixels are searched, so the text is gone when the next call draws
        // its own.
        box->Destroy();
        // 400 units are 200 pixels around the middle at 480. One pixel more on either side is
        // allowed for soft edges, and red above one half tells the white text from the black
        // background.
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x)
                if ((x < 379 || x > 581) && picture.At(x, y).r > 0.5f) return true;
        return false;
    };
    // At size 56 the long word does not fit into one line of the box and runs over its edge. A
    // smallest size permits shrinking, down to 20 here.
    EXPECT_TRUE(isPaintedOutside(""));
    EXPECT_FALSE(isPaintedOutside(R"(, "smallestSize": 20)"));
}
