/*
 * Checks what the camera's world looks like by reading single pixels back, and how many particles
 * are alive after a given time. The drawing tests build a World whose units match the pixels,
 * place plain squares in it and ask At for a colour, which first runs a frame. So a test may
 * change an object and ask at once. The particle tests draw nothing and only compare counts.
 */
#include <gtest/gtest.h>

#include "platform/draw/Camera.h"
#include "platform/draw/Line.h"
#include "platform/draw/Particles.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "support/TestGame.h"

namespace {

// White and opaque, so that the renderer's colour shows unchanged. At one pixel to a unit it
// covers 10 units to each side of its place.
std::shared_ptr<Sprite> Square() {
    return Sprite::FromTexture(
        std::make_shared<Texture>(Pixels{20, 20, std::vector<uint8_t>(20 * 20 * 4, 255)}));
}

SpriteRenderer* Show(const char* name, Color color, Vector3 place, SceneObject* parent = nullptr) {
    SpriteRenderer* shown = SceneObject::Create(name, parent)->AddComponent<SpriteRenderer>();
    shown->sprite = Square();
    shown->color = color;
    shown->object->SetLocalPosition(place);
    return shown;
}

// A world of 100 x 100 units, one for each pixel, seen from its middle.
struct World : TestGame {
    // The orthographic size is half the height of the view, so 50 shows 100 units on 100 pixels.
    // The camera stands at z = -10 looking along +z, so a smaller z is nearer to it.
    World() : TestGame({.width = 100, .height = 100, .draw = true}) {
        Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
        camera->orthographicSize = 50;
        camera->object->SetPosition({0, 0, -10});
    }
    // Takes x and y from the middle with y upwards, each from -50 to 49, while the rows of the
    // picture run downwards from 0. At(0, 0) reads column 50 of row 49.
    std::string At(int x, int y) {
        Frame();
        return Renderer::ReadScreen().At(50 + x, 49 - y).ToHex();
    }
};

const std::string red = "#FF0000FF", green = "#00FF00FF", blue = "#0000FFFF", black = "#000000FF";

}  // namespace

TEST(World, DrawsFarThingsFirstThenByHierarchy) {
    World world;
    SpriteRenderer* a = Show("a", Color::Red, {});
    // It reaches from -5 to 15 and the other square from -10 to 10, so the middle lies in both and
    // shows whichever is drawn last.
    SpriteRenderer* b = Show("b", Color::Green, {5, 0, 0});
    EXPECT_EQ(world.At(0, 0), green) << "the later sibling";
    b->object->SetAsFirstSibling();
    EXPECT_EQ(world.At(0, 0), red);
    b->object->SetPosition({5, 0, -1});
    EXPECT_EQ(world.At(0, 0), green) << "nearer to the camera";
    // The order outweighs the distance: the square that is farther away now covers the nearer one.
    a->order = 1;
    EXPECT_EQ(world.At(0, 0), red);
    a->SetEnabled(false);
    EXPECT_EQ(world.At(0, 0), green);
}

TEST(World, StandsBelowTheUIUnlessItBelongsAbove) {
    World world;
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->AddComponent<Canvas>();
    SceneObject* image = SceneObject::Create("image", canvas);
    image->AddComponent<Image>()->color = Color::Blue;
    image->SetSize({1000, 1000});
    SpriteRenderer* sprite = Show("sprite", Color::Red, {});
    EXPECT_EQ(world.At(0, 0), blue);
    sprite->layer = SortingLayer::AboveUI;
    EXPECT_EQ(world.At(0, 0), red);

    // Among widgets a sprite has its place between them.
    sprite->object->SetActive(false);
    SpriteRenderer* effect = Show("effect", Color::Green, {}, canvas);
    effect->object->SetLocalScale({10, 10, 1});
    EXPECT_EQ(world.At(0, 0), green);
    // As first sibling it is drawn before the image, which then covers it. The layer set below
    // lifts it above the image again without changing its place in the hierarchy.
    effect->object->SetAsFirstSibling();
    EXPECT_EQ(world.At(0, 0), blue);
    effect->layer = SortingLayer::AboveUI;
    EXPECT_EQ(world.At(0, 0), green);
}

TEST(World, MasksOpenTheViewOntoTheirSprites) {
    World world;
    SpriteRenderer* hidden = Show("hidden", Color::Green, {});
    hidden->onlyInMasks = true;
    EXPECT_EQ(world.At(5, 0), black) << "there is no mask yet";
    SpriteMask* mask = SceneObject::Create("mask")->AddComponent<SpriteMask>();
    mask->sprite = Square();
    // The mask reaches from 2 to 22, the sprite from -10 to 10. So x = 5 is in both, while x = -5
    // is in the sprite alone and stays black.
    mask->object->SetPosition({12, 0, 0});
    EXPECT_EQ(world.At(5, 0), green);
    EXPECT_EQ(world.At(-5, 0), black);

    // Where masks overlap, it is drawn once.
    hidden->color = Color::Green.WithAlpha(0.5f);
    std::string once = world.At(5, 0);
    // The copy reaches from -2 to 18, so x = 5 lies in both masks and x = 0 only in this one.
    // Drawn once per mask, the half transparent green would be brighter at 5 than at 0.
    Instantiate(mask->object)->SetPosition({8, 3, 0});
    EXPECT_EQ(world.At(5, 0), once);
    EXPECT_EQ(world.At(0, 0), once) << "in the second one alone";
    EXPECT_EQ(world.At(-5, 0), black);
}

TEST(World, DrawsNothingInMasksOutsideOfTheScreen) {
    World world;
    SpriteRenderer* hidden = Show("hidden", Color::Green, {});
    hidden->onlyInMasks = true;
    // Ten million units to each side, so the sprite reaches the masks far outside the view. There
    // is something to draw in each of them, and still nothing may appear on the screen.
    hidden->object->SetLocalScale({1e6f, 1, 1});
    SpriteMask* mask = SceneObject::Create("mask")->AddComponent<SpriteMask>();
    mask->sprite = Square();
    for (float way = 1e6f; way < 2e6f; way *= 1.03f) {
        mask->object->SetPosition({way, 0, 0});
        EXPECT_EQ(world.At(0, 0), black);
    }
}

TEST(World, LinesFollowTheirEnds) {
    World world;
    SceneObject* end = SceneObject::Create("end");
    Line* line = SceneObject::Create("line")->AddComponent<Line>();
    // Despite its name, this object is where the line begins; line->end is the other end.
    line->from = end;
    line->end = {40, 0, 0};
    line->startWidth = 2;
    line->endWidth = 20;
    line->endColor = line->startColor = Color::Red;
    // The width grows from 2 to 20 over 40 units. At x = 35 it is 17.75, so 6 above the axis is
    // still inside; at x = 5 it is 4.25 and 6 is outside.
    EXPECT_EQ(world.At(35, 6), red);
    EXPECT_EQ(world.At(5, 6), black) << "narrow at its beginning";
    // Now the line runs down from (40, 40) to (40, 0) and is widest at the bottom. The point (35,
    // 6) is 5 beside it, where half the width is about 8.6, and (10, 0) is no longer touched.
    end->SetPosition({40, 40, 0});
    EXPECT_EQ(world.At(35, 6), red);
    EXPECT_EQ(world.At(10, 0), black);
    EXPECT_EQ(world.At(40, 30), red);
}

TEST(Particles, MoveInEverySecondFrameWhenTheyShall) {
    TestGame game;
    Particles* rain = SceneObject::Create("rain")->AddComponent<Particles>();
    rain->rate = 75;
    rain->leastStep = 0.025f;
    // The counts fit frames of 1/60 s. One frame is shorter than the least step of 0.025 s, so
    // nothing moves. After two frames 75 * 2/60 = 2.5 gives 2 particles, the third waits again,
    // and after four it is 5.
    for (int expected : {0, 2, 2, 5}) {
        game.Frame();
        EXPECT_EQ(rain->Count(), expected);
    }
}

TEST(Particles, PlayEachTimeTheyAreShown) {
    TestGame game;
    Particles* sparks = SceneObject::Create("sparks")->AddComponent<Particles>();
    sparks->Stop();
    sparks->rate = 10;
    sparks->maximum = 8;
    sparks->lifetime = {0.5f, 0.5f};
    game.Run(1_s);
    EXPECT_EQ(sparks->Count(), 0);

    sparks->object->SetActive(false);
    sparks->object->SetActive(true);
    // 10 a second for 0.45 s makes 4.5, so 4 are there, and with a lifetime of 0.5 s none has gone
    // yet.
    game.Run(0.45_s);
    EXPECT_EQ(sparks->Count(), 4);
    sparks->Emit(100);
    EXPECT_EQ(sparks->Count(), 8) << "never more than the maximum";
    game.Run(1.2_s);
    EXPECT_FALSE(sparks->IsPlaying());
    EXPECT_EQ(sparks->Count(), 0);

    sparks->looping = true;
    sparks->Play();
    game.Run(5_s);
    // At 10 a second and half a second of life, about 5 are in the air at a time. One more or less
    // depends on the moment.
    EXPECT_NEAR(sparks->Count(), 5, 1);
    sparks->Stop();
    EXPECT_GT(sparks->Count(), 0) << "those in the air fly on";
    sparks->Clear();
    EXPECT_EQ(sparks->Count(), 0);
}
