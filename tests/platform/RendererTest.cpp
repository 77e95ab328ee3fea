/*
 * Draws small scenes in a real graphics context, reads the pixels back and compares them with
 * colours worked out by hand. Most tests go through Screen, which wraps the drawing in Begin and
 * End and then reads the screen; a render target is filled by a Begin and End of its own, nested
 * in those of the screen. The last tests ask which part of the screen was renewed since the
 * question was last put. Their answers come in whole tiles, so they take the first frame's answer
 * before they compare.
 */
#include <gtest/gtest.h>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/draw/GpuTexture.h"
#include "platform/draw/TextLayout.h"
#include "support/GraphicsContext.h"

namespace {

const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

// Draws on a screen of 64 x 64 pixels.
class RendererTest : public testing::Test {
protected:
    // The body runs before the member `context` is destroyed, so the renderer's state ends while
    // there is still a context to free it in.
    ~RendererTest() override { PerGameBase::EndAll(); }

    template <class Draw>
    Pixels Screen(Draw draw) {
        Renderer::Begin(64, 64, Color::Black);
        draw();
        Renderer::End();
        return Renderer::ReadScreen();
    }

    GraphicsContext context{64, 64};
};

// Without a sprite the rectangle is filled with the plain colour.
void Box(Rect rect, Color color) {
    Renderer::DrawSprite(nullptr, Matrix(), rect, color);
}

// `y` counts from below, as positions in the game do.
std::string At(const Pixels& pixels, int x, int y) {
    // The rows of Pixels count from the top: in a height of 64, y = 5 is row 58.
    return pixels.At(x, pixels.height - 1 - y).ToHex();
}

std::shared_ptr<Texture> Picture(int width, int height, const std::vector<Color>& colors) {
    Pixels pixels{width, height, {}};
    for (Color c : colors)
        for (float part : {c.r, c.g, c.b, c.a}) pixels.rgba.push_back(uint8_t(part * 255 + 0.5f));
    return std::make_shared<Texture>(std::move(pixels));
}

std::shared_ptr<Sprite> ReadSvg(const std::string& svg) {
    return std::static_pointer_cast<Sprite>(AssetKind::Find("Sprite")->read("test", "test.svg", svg));
}

}  // namespace

TEST_F(RendererTest, DrawsLaterThingsOnTopAndMixesTheirColours) {
    Pixels screen = Screen([] {
        Box({0, 0, 40, 40}, red);
        Box({20, 0, 40, 40}, green);
        // Half blue over red leaves half of each, 7F and 80 in the last check.
        Box({0, 20, 64, 10}, Color(0, 0, 1, 0.5f));
    });
    EXPECT_EQ(At(screen, 5, 5), "#FF0000FF");
    EXPECT_EQ(At(screen, 30, 5), "#00FF00FF");
    EXPECT_EQ(At(screen, 62, 5), "#000000FF");
    EXPECT_EQ(At(screen, 5, 25), "#7F0080FF");
}

TEST_F(RendererTest, TintsPicturesInEachOfTheirColours) {
    auto picture = Sprite::FromTexture(Picture(2, 2, {red, green, blue, Color::White}));
    Pixels screen = Screen([&] {
        Renderer::DrawSprite(picture.get(), Matrix(), {0, 0, 20, 20}, Color::White);
        // Each part is multiplied by the tint and then by its alpha over black: white gives 0.5,
        // 0.2 * 0.5 = 0.1 and 0.6 * 0.5 = 0.3, which is 80, 1A and 4D.
        Renderer::DrawSprite(picture.get(), Matrix(), {40, 0, 20, 20}, {1, 0.2f, 0.6f, 0.5f});
    });
    EXPECT_EQ(At(screen, 1, 18), "#FF0000FF") << "first row on top";
    EXPECT_EQ(At(screen, 18, 18), "#00FF00FF");
    EXPECT_EQ(At(screen, 1, 1), "#0000FFFF");
    EXPECT_EQ(At(screen, 41, 18), "#800000FF");
    EXPECT_EQ(At(screen, 58, 18), "#001A00FF");
    EXPECT_EQ(At(screen, 41, 1), "#00004DFF");
    EXPECT_EQ(At(screen, 58, 1), "#801A4DFF");
}

TEST_F(RendererTest, ClipsNestAndCutRotatedShapesWithoutMoreDrawCalls) {
    Matrix turned = Matrix::TRS({32, 32, 0}, {0, 0, 45}, {1, 1, 1});
    Pixels screen = Screen([&] {
        Renderer::PushClip({10, 10, 30, 30});
        Box({0, 0, 64, 64}, red);
        // Is cut with the clip around it: 20 to 84 and 10 to 40 leave x from 20 to 40 and y from
        // 10 to 40. The first PopClip brings back the outer clip, the second none.
        Renderer::PushClip({20, 0, 64, 64});
        Renderer::DrawSprite(nullptr, turned, {-20, -20, 40, 40}, green);
        Renderer::PopClip();
        Renderer::PopClip();
        Box({0, 0, 5, 5}, blue);
    });
    EXPECT_EQ(At(screen, 9, 20), "#000000FF");
    EXPECT_EQ(At(screen, 10, 10), "#FF0000FF");
    EXPECT_EQ(At(screen, 19, 32), "#FF0000FF");
    EXPECT_EQ(At(screen, 20, 32), "#00FF00FF");
    // Inside both clips, but 10.5 + 20.5 = 31 away from the middle along the axes, where the
    // turned square reaches just 28.3.
    EXPECT_EQ(At(screen, 21, 11), "#FF0000FF") << "beside the turned square";
    EXPECT_EQ(At(screen, 39, 39), "#00FF00FF");
    EXPECT_EQ(At(screen, 40, 32), "#000000FF");
    EXPECT_EQ(At(screen, 2, 2), "#0000FFFF");
    // A change of clip must not end the batch, so all three boxes go to the GPU together.
    EXPECT_EQ(Renderer::DrawCalls(), 1);
}

TEST_F(RendererTest, StretchesFramesBetweenTheirBorders) {
    auto frame =
        ReadSvg(R"(<svg xmlns="http://www.w3.org/2000/svg" width="12" height="12" data-border="4 2 4 2">
        <rect width="12" height="12" fill="#ff0000"/><rect x="3" y="1" width="6" height="10" fill="#00ff00"/></svg>)");
    // The borders keep their size while the middle stretches. Left and right are 4 wide, with 3
    // red and 1 green, so green starts at x = 3 and ends at 57. Stretched as a whole, five times
    // as wide, the red would reach to 15.
    Pixels screen = Screen([&] {
        Renderer::DrawSprite(frame.get(), Matrix(), {0, 0, 60, 40}, Color::White);
    });
    EXPECT_EQ(At(screen, 2, 20), "#FF0000FF");
    EXPECT_EQ(At(screen, 3, 20), "#00FF00FF");
    EXPECT_EQ(At(screen, 56, 20), "#00FF00FF");
    EXPECT_EQ(At(screen, 57, 20), "#FF0000FF");
    EXPECT_EQ(At(screen, 30, 0), "#FF0000FF");
    EXPECT_EQ(At(screen, 30, 1), "#00FF00FF");
}

TEST_F(RendererTest, ReadsBackWhatWasDrawnIntoATexture) {
    // The width is cut to 16, not rounded to 17, and a new target is transparent before anything
    // is drawn into it.
    RenderTexture target(16.9f, 8);
    EXPECT_EQ(Renderer::Read(&target).At(3, 3), Color::Clear);
    Pixels screen = Screen([&] {
        Box({0, 0, 64, 64}, red);
        // Begins the target in the middle of the screen's frame; its End returns to the screen
        // with the red box still there.
        Renderer::Begin(0, 0, Color::Clear, &target);
        Box({0, 4, 8, 4}, Color(0, 0.8f, 0, 0.5f));
        Renderer::End();
        Renderer::DrawTexture(&target, Matrix(), {16, 16, 32, 16}, Color::White);
    });
    Pixels copy = Renderer::Read(&target);
    EXPECT_EQ(copy.width, 16);
    // The colour comes back without being darkened by its alpha. The 204 of 0.8 may lose a step in
    // eight bits: half of it is 102, and 102 * 255 / 128 is 203, or CB.
    EXPECT_EQ(copy.At(0, 0).ToHex(), "#00CB0080") << "the upper left, with its full colour";
    EXPECT_EQ(copy.At(0, 7).ToHex(), "#00000000");
    // The target is shown at twice its size, so its green lies from y = 24 to 32: half of red 255
    // and half of green 204 make 7F and 66.
    EXPECT_EQ(At(screen, 18, 30), "#7F6600FF");
    EXPECT_EQ(At(screen, 18, 18), "#FF0000FF") << "the screen goes on where it was left";

    for (const std::string& file : {copy.EncodePng(), copy.EncodeJpeg(95)}) {
        Pixels read = Pixels::Decode(file);
        EXPECT_EQ(read.width, 16);
        // The tolerance is for JPEG, which does not keep colours exactly.
        EXPECT_NEAR(read.At(1, 1).g, 0.8f, 0.05f);
        EXPECT_ANY_THROW(Pixels::Decode(file.substr(0, 30)));
    }
}

TEST_F(RendererTest, LightIsAddedToWhatLiesBelow) {
    // A material left as it is adds colour times alpha to what is there. Three times 0.5 of green
    // would be 1.5 and stops at 1, while the single blue on the right gives 80 and leaves the red
    // whole.
    Material light;
    auto white = Sprite::FromTexture(Picture(1, 1, {Color::White}));
    Pixels screen = Screen([&] {
        Box({0, 0, 64, 64}, red);
        for (int i = 0; i < 3; ++i)  // no brighter than bright
            Renderer::DrawSprite(white.get(), Matrix(), {0, 0, 32, 64}, {1, 1, 0, 0.5f}, &light);
        Renderer::DrawSprite(white.get(), Matrix(), {32, 0, 32, 64}, {0, 0, 1, 0.5f}, &light);
    });
    EXPECT_EQ(At(screen, 10, 10), "#FFFF00FF");
    EXPECT_EQ(At(screen, 50, 10), "#FF0080FF");
}

TEST_F(RendererTest, MaterialsShadeWithTheirUniforms) {
    Material material;
    material.shaderFile = "test.glsl";
    material.shader =
        "vec4 Shade(vec4 color, vec2 uv) { return texture2D(picture, uv) * vec4(_Glow * uv, 0.0, 1.0); }";
    material.SetFloat("_Glow", 1);
    // The copy has uniforms of its own: both materials are drawn in one frame, and setting 0.2
    // here must not dim the first one.
    auto copy = material.Copy();
    copy->SetFloat("_Glow", 0.2f);
    auto white = Sprite::FromTexture(Picture(1, 1, {Color::White}));
    Pixels screen = Screen([&] {
        Renderer::DrawSprite(white.get(), Matrix(), {0, 0, 32, 32}, Color::White, &material);
        Renderer::DrawSprite(white.get(), Matrix(), {32, 0, 32, 32}, Color::White, copy.get());
    });
    // Red grows with uv.x across the box: the middle of pixel 31 lies at 31.5 / 32 = 0.98, that of
    // pixel 1 at 0.05.
    EXPECT_NEAR(screen.At(31, 63).r, 1, 0.05f) << "uv covers the picture, wherever its pixels are kept";
    EXPECT_NEAR(screen.At(1, 63).r, 0, 0.05f);
    EXPECT_NEAR(screen.At(63, 63).r, 0.2f, 0.05f);

    // Quiet or not, the log must still hold the message that is looked for at the end.
    Log::SetQuiet(true);
    Material broken;
    broken.shaderFile = "broken.glsl";
    broken.shader = "vec4 Shade(vec4 color, vec2 uv) {\n return unknown; }";
    screen = Screen([&] { Renderer::DrawSprite(white.get(), Matrix(), {0, 0, 32, 32}, red, &broken); });
    EXPECT_EQ(At(screen, 5, 5), "#FF0000FF") << "shown plainly";
    EXPECT_TRUE(Log::Contains("broken.glsl: "));
}

TEST_F(RendererTest, MasksShowOnlyWhatLiesBelowThem) {
    RenderTexture mask(64, 64);
    Pixels screen = Screen([&] {
        Renderer::Begin(0, 0, Color::Clear, &mask);
        Box({0, 32, 32, 32}, Color::White);
        Renderer::End();
        Renderer::SetMask(&mask);
        Box({0, 0, 64, 64}, green);
        // The mask holds until it is taken away; the blue box lies outside of its white part and
        // would otherwise be hidden.
        Renderer::SetMask(nullptr);
        Box({60, 0, 4, 4}, blue);
    });
    EXPECT_EQ(At(screen, 5, 40), "#00FF00FF");
    EXPECT_EQ(At(screen, 5, 20), "#000000FF");
    EXPECT_EQ(At(screen, 40, 40), "#000000FF");
    EXPECT_EQ(At(screen, 62, 2), "#0000FFFF");
}

TEST_F(RendererTest, MissingPicturesAreBoxesWithTheirName) {
    auto missing = Sprite::Missing("hero/face");
    Pixels screen = Screen([&] {
        Renderer::DrawSprite(missing.get(), Matrix(), {0, 0, 64, 64}, Color::White);
    });
    int letters = 0;
    // Counts the pixels of the middle row that differ from the box's ground at (32, 10), which are
    // those of the name.
    for (int x = 0; x < 64; ++x) letters += At(screen, x, 32) != At(screen, 32, 10);
    EXPECT_GT(letters, 10);
    EXPECT_NE(At(screen, 32, 10), "#000000FF");
}

TEST_F(RendererTest, ShowsPhotosThatAreLargerThanTheGpuTakes) {
    // Four pixels more than one GPU texture can be wide, so the picture cannot be uploaded in one
    // piece at its full size.
    int width = GpuTexture::MaxSide() + 4;
    auto photo = Sprite::FromTexture(Picture(width, 8, std::vector<Color>(size_t(width) * 8, green)));
    Pixels screen = Screen([&] {
        Renderer::DrawSprite(photo.get(), Matrix(), {0, 0, float(width), 8}, Color::White);
    });
    EXPECT_EQ(At(screen, 32, 4), "#00FF00FF");
}

// A test run makes a new window for each game that draws.
TEST_F(RendererTest, PicturesOutliveTheGraphicsContext) {
    auto picture = Sprite::FromTexture(Picture(1, 1, {green}));
    auto draw = [&] { Renderer::DrawSprite(picture.get(), Matrix(), {0, 0, 64, 64}, Color::White); };
    EXPECT_EQ(At(Screen(draw), 5, 5), "#00FF00FF");
    Renderer::Stop();
    // Drawing while the renderer is stopped must do no harm. After the restart the picture has to
    // reach the new context from the pixels kept in memory.
    draw();
    Renderer::Start();
    EXPECT_EQ(At(Screen(draw), 5, 5), "#00FF00FF");
}

TEST_F(RendererTest, PicturesOfADestroyedTextureShowNothing) {
    auto texture = Picture(1, 1, {green});
    auto picture = Sprite::FromTexture(texture);
    auto draw = [&] { Renderer::DrawSprite(picture.get(), Matrix(), {0, 0, 64, 64}, Color::White); };
    EXPECT_EQ(At(Screen(draw), 5, 5), "#00FF00FF");
    // The sprite still points to the texture, so drawing it must leave the black ground instead of
    // the pixels uploaded before.
    texture->Destroy();
    EXPECT_EQ(At(Screen(draw), 5, 5), "#000000FF");
}

// Target and mask are filled twice within one frame. What was drawn with their first content has
// to be finished before the second replaces it, or both squares would be green and the first blue
// box would lose its mask. Each mask is 10 wide and each box 20, so x = 15 stays black.
TEST_F(RendererTest, ShowsEachPictureOfATargetThatIsDrawnTwiceInAFrame) {
    RenderTexture target(8, 8), mask(64, 64);
    Pixels screen = Screen([&] {
        float x = 0;
        for (Color color : {red, green}) {
            Renderer::Begin(0, 0, color, &target);
            Renderer::End();
            Renderer::Begin(0, 0, Color::Clear, &mask);
            Box({x, 0, 10, 64}, Color::White);
            Renderer::End();
            Renderer::DrawTexture(&target, Matrix(), {x, 0, 20, 20}, Color::White);
            Renderer::SetMask(&mask);
            Box({x, 30, 20, 20}, blue);
            Renderer::SetMask(nullptr);
            x += 20;
        }
    });
    EXPECT_EQ(At(screen, 5, 5), "#FF0000FF");
    EXPECT_EQ(At(screen, 25, 5), "#00FF00FF");
    EXPECT_EQ(At(screen, 5, 40), "#0000FFFF");
    EXPECT_EQ(At(screen, 15, 40), "#000000FF");
    EXPECT_EQ(At(screen, 25, 40), "#0000FFFF");
}

TEST(DirtyRegions, StayWhereAPictureIsTransparent) {
    GraphicsContext context(256, 192);
    // Stretched over the screen, each of the 8 x 8 pixels covers 32 x 24. The white one lies in
    // the tile at (0, 128), and just that tile may count as changed, although the sprite spans the
    // whole screen.
    std::vector<Color> dot(64, Color::Clear);
    dot[0] = Color::White;  // in the upper left
    auto picture = Sprite::FromTexture(Picture(8, 8, dot));
    auto draw = [&](Color color) {
        Renderer::Begin(256, 192, Color::Black);
        Renderer::DrawSprite(picture.get(), Matrix(), {0, 0, 256, 192}, color);
        Renderer::End();
        return Renderer::TakeDirtyRect();
    };
    draw(red);
    EXPECT_EQ(draw(green), Rect(0, 128, 64, 64));
    EXPECT_NEAR(Renderer::ReadScreen().At(16, 12).g, 1, 0.05f);
}

// Where a shape is cut off, its vertices come to lie beside the edge by the smallest of fractions.
TEST(DirtyRegions, EndWithTheScreen) {
    GraphicsContext context(256, 192);
    // The right edge lies between 257 and 356, past the screen's 256, and the step of 0.37 tries
    // many fractions. The box starts at 60.3, still in the first tile, so the answer must be the
    // full width and not a tile more.
    for (float beyond = 1; beyond < 100; beyond += 0.37f)
        for (Color color : {red, green}) {
            Renderer::Begin(256, 192, Color::Black);
            Box({60.3f, 140, 196 + beyond, 20}, color);
            Renderer::End();
            if (color == green) {
                ASSERT_EQ(Renderer::TakeDirtyRect(), Rect(0, 128, 256, 64)) << beyond;
            }
            Renderer::TakeDirtyRect();
        }
}

TEST(DirtyRegions, AreDrawnAgainWhenAnythingInThemLooksDifferent) {
    GraphicsContext context(256, 192);
    auto texture = Picture(1, 1, {red});
    RenderTexture target(8, 8), mask(256, 192);
    Material material;
    material.shader = "vec4 Shade(vec4 color, vec2 uv) { return vec4(_Red, 0.0, 0.0, 1.0); }";
    material.SetFloat("_Red", 1);
    // The drawing below reads these by reference, so a case changes one of them and draws the same
    // scene again.
    Color tint = green, inTarget = blue, inMask = Color::White, behind = Color::Black;
    Vector2 position{70, 150};
    bool isOnTop = false;

    // One thing in each tile of 64 x 64.
    auto draw = [&] {
        Renderer::Begin(0, 0, inTarget, &target);
        Renderer::End();
        Renderer::Begin(0, 0, inMask, &mask);
        Renderer::End();
        Renderer::Begin(256, 192, behind);
        Renderer::DrawTexture(texture.get(), Matrix(), {10, 150, 20, 20}, Color::White);
        Box({position.x, position.y, 20, 20}, tint);
        Renderer::DrawSprite(nullptr, Matrix(), {140, 150, 20, 20}, Color::White, &material);
        Renderer::DrawTexture(&target, Matrix(), {200, 150, 20, 20}, Color::White);
        // Draws both boxes in either case and only swaps their order: the same shapes in the same
        // place, yet another one is on top.
        for (bool isGreen : {isOnTop, !isOnTop}) Box({10, 80, 20, 20}, isGreen ? green : blue);
        Renderer::SetMask(&mask);
        Box({70, 80, 20, 20}, green);
        Renderer::SetMask(nullptr);
        if (!isOnTop) Box({1, 1, 62, 62}, tint);  // hidden by the next one
        Box({0, 0, 128, 64}, blue);
        Renderer::End();
    };
    draw();
    // Takes the answer for the first frame, in which everything is new.
    Renderer::TakeDirtyRect();

    struct Case {
        const char* what;
        std::function<void()> change;
        Rect renewed;
    };
    // The cases build on each other, as no change is undone. The move to another tile renews the
    // tile that was left and the one that was reached, and everything between them: (64, 128) and
    // (192, 64) give 192 x 128. An empty rectangle means that nothing is renewed.
    const Case cases[] = {
        {"nothing", [] {}, {}},
        {"a texture",
         [&] {
             texture->SetPixels({1, 1, {0, 255, 0, 255}});
         },
         {0, 128, 64, 64}},
        {"a colour, also where it is hidden", [&] { tint = red; }, {64, 128, 64, 64}},
        {"a position", [&] { position.x += 0.25f; }, {64, 128, 64, 64}},
        {"a position in another tile",
         [&] {
             position = {200, 80};
         },
         {64, 64, 192, 128}},
        {"a material's uniform", [&] { material.SetFloat("_Red", 0.5f); }, {128, 128, 64, 64}},
        {"a picture that is drawn", [&] { inTarget = red; }, {192, 128, 64, 64}},
        {"a mask", [&] { inMask = Color::Clear; }, {64, 64, 64, 64}},
        {"what is on top", [&] { isOnTop = true; }, {0, 64, 64, 64}},
        {"the background", [&] { behind = red; }, {0, 0, 256, 192}},
    };
    for (const Case& c : cases) {
        c.change();
        draw();
        EXPECT_EQ(Renderer::TakeDirtyRect(), c.renewed) << c.what;
        Pixels renewed = Renderer::ReadScreen();
        // With the kept buffer declared invalid, the screen must still come out the same; a tile
        // wrongly left out of the renewal would show as a difference.
        Renderer::InvalidateBackBuffer();
        EXPECT_EQ(renewed.rgba, Renderer::ReadScreen().rgba) << c.what;
    }
}
