/*
 * Reads pictures and materials from text, through the same AssetKind readers that serve files, and
 * checks sizes, error messages and drawn pixels. Most tests need no TestGame, as sprites are
 * measured and drawn here without graphics.
 */
#include <gtest/gtest.h>

#include "platform/draw/Material.h"
#include "platform/draw/Sprite.h"
#include "support/TestGame.h"

template <class T>
static std::shared_ptr<T> Read(const std::string& text) {
    return std::dynamic_pointer_cast<T>(AssetKind::Find(T::AssetType)->read("test", "test", text));
}

TEST(Sprite, KnowsItsSizeWithoutGraphics) {
    struct Case {
        const char* root;
        int width, height;
        float left, top;
    };
    // A missing or relative size is taken from the viewBox, where 30.4 is rounded to 30. The last
    // one has an <svg> within a comment, which must not be mistaken for the root. Its border gives
    // left first and top last.
    const Case cases[] = {
        {"<svg width='120' height='80px'>", 120, 80, 0, 0},
        {"<svg viewBox='0 0 64 32'>", 64, 32, 0, 0},
        {"<svg width='100%' height='100%' viewBox='5,5,30.4,40'>", 30, 40, 0, 0},
        {"<?xml version='1.0'?><!-- <svg> > --><!DOCTYPE svg>\n<svg width = '10'\nheight=\"10\" "
         "data-border='1 2 3 4'>",
         10, 10, 1, 4},
    };
    for (const Case& c : cases) {
        auto sprite = Read<Sprite>(c.root + std::string("<g/></svg>"));
        EXPECT_EQ(sprite->Width(), c.width) << c.root;
        EXPECT_EQ(sprite->Height(), c.height) << c.root;
        EXPECT_EQ(sprite->border.left, c.left) << c.root;
        EXPECT_EQ(sprite->border.top, c.top) << c.root;
    }
}

TEST(Sprite, TellsWhatIsWrongWithAFile) {
    // The second text is a part of the message. Lines count from 1 and include what stands before
    // the <svg>.
    const std::pair<const char*, const char*> cases[] = {
        {"", "<svg> is missing"},
        {"a picture", "<svg> is missing"},
        {"<?xml version='1.0'?>\n<svg><g/>\n</svg>", "line 2: its <svg> needs a width and height"},
        {"<svg width='1e9' height='4'></svg>", "too large"},
        {"<svg width='8' height='8'>\n<g>\n</svg>", "line 3: </svg> ends nothing"},
        {"<svg width='8' height='8'>\n<g fill></g></svg>", "line 2: fill has no value"},
        {"<svg width='8' height='8' data-border='4'></svg>", "four numbers"},
        {"\x89PNG\r\n\x1A\n damaged and then some more", "damaged"},
    };
    for (auto [text, problem] : cases) {
        try {
            Read<Sprite>(text);
            // Reached only if the reader took the damaged text without throwing.
            ADD_FAILURE() << "accepted: " << text;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(problem), std::string::npos)
                << text << ": " << error.what();
        }
    }
}

// Large ones are drawn in parts, which must fit together.
TEST(Sprite, DrawsTheWholeViewAtEverySize) {
    // The view of 200 x 200 is scaled by 2 to fit the height of 400, which leaves 100 empty on the
    // left and right. The blue clipPath is only a definition and must not be drawn, and the small
    // inner <svg> must not cut off its green half.
    auto sprite = Read<Sprite>(R"(<svg width="600" height="400" viewBox="100 100 200 200">
        <clipPath id="c"><rect x="0" y="0" width="900" height="900" fill="#00f"/></clipPath>
        <rect x="100" y="100" width="200" height="100" fill="#f00"/>
        <svg width="9" height="5"><rect x="100" y="200" width="200" height="100" fill="#0f0"/></svg>
        </svg>)");
    for (float scale : {0.1f, 1.0f, 1.5f}) {
        Pixels pixels = sprite->Draw(scale);
        EXPECT_EQ(pixels.width, int(600 * scale));
        int red = 0, green = 0;
        // Counts only pure colors in the middle column. A gap or a blended row between two parts
        // would make a sum too small; at scale 1 there must be 200 of each.
        for (int y = 0; y < pixels.height; ++y) {
            red += pixels.At(pixels.width / 2, y) == Color::Red;
            green += pixels.At(pixels.width / 2, y) == Color::Green;
        }
        EXPECT_EQ(red, int(200 * scale)) << scale;
        EXPECT_EQ(green, int(200 * scale)) << scale;
        EXPECT_EQ(pixels.At(int(90 * scale), int(200 * scale)).a, 0) << "beside the view";
    }
}

TEST(Sprite, KeepsLongSlantingLinesStraight) {
    Pixels drawn =
        Read<Sprite>("<svg width='80' height='1200'><path d='M4 0 H76 L4 1200 Z'/></svg>")->Draw(1);
    for (int y = 0; y < drawn.height; ++y) {
        // The triangle narrows from 72 to 0 over 1200 rows, measured at the middle of the row: row
        // 600 should be 72 * (1 - 600.5 / 1200) = 35.97 wide.
        float width = 0, wanted = 72 * (1 - (float(y) + 0.5f) / 1200);
        // Alpha tells how much of a pixel is covered, so the sum is the width including its soft
        // edges.
        for (int x = 0; x < drawn.width; ++x) width += drawn.At(x, y).a;
        ASSERT_NEAR(width, wanted, 0.4f) << "row " << y;
    }
}

TEST(RenderTexture, HasASizeThatGpusTake) {
    // Sizes beyond the limits are clamped rather than refused.
    RenderTexture texture(1e9f, -3);
    EXPECT_EQ(texture.Width(), 16384);
    EXPECT_EQ(texture.Height(), 1);
}

TEST(Material, IsSharedUntilCopied) {
    TestGame game;
    auto grey = Read<Material>(R"({"shader": "grey", "_Strength": 1, "_Glow": 0.5})");
    // `same` points to the same material and sees later changes; `copy` keeps the values of this
    // moment. A value that was never set reads as 0.
    auto same = grey, copy = grey->Copy();
    grey->SetFloat("_Glow", 2);
    EXPECT_EQ(same->GetFloat("_Glow"), 2);
    EXPECT_EQ(copy->GetFloat("_Glow"), 0.5f);
    EXPECT_EQ(copy->GetFloat("_Other"), 0);
    // The shader is given by name, so a path that leads elsewhere is refused.
    EXPECT_ANY_THROW(Read<Material>(R"({"shader": "../../main"})"));
    EXPECT_ANY_THROW(Read<Material>(R"({"shader": "grey", "_Glow": "much"})"));
}
