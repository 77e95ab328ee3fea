/*
 * Checks a shard's effects in its three states, its glow after a second start, and the picture it
 * takes of itself. The tests make shards from the prefab, put them into a state with Init and then
 * look at their parts or pixels.
 */
#include <gtest/gtest.h>

#include "platform/draw/Renderer.h"
#include "support/TestGame.h"
#include "ui/effects/ShardItem.h"

using enum ShardItem::ShardState;

TEST(ShardItem, IsSurroundedByWhatItsStateSays) {
    struct Case {
        ShardItem::ShardState state;
        bool splash, rotating, rain, sparkle, glows;
    };
    TestGame game;
    ShardItem* shard = Instantiate<ShardItem>("Prefabs/Shards/Shard");
    // One shard goes through all the cases, so Init must also switch off what the state before
    // left on: Gain comes after Played and has to end the rotation, the rain and the glow.
    for (Case c : {Case{Played, false, true, true, true, true},
                   {Gain, true, false, false, true, false},
                   {Normal, false, false, false, false, false}}) {
        shard->Init(c.state);
        EXPECT_EQ(shard->splash->IsActive(), c.splash) << EnumName(c.state);
        EXPECT_EQ(shard->rotating->IsActive(), c.rotating) << EnumName(c.state);
        EXPECT_EQ(shard->rain->IsActive(), c.rain) << EnumName(c.state);
        EXPECT_EQ(shard->sparkle->IsActive(), c.sparkle) << EnumName(c.state);
        EXPECT_EQ(shard->glowIntensity->IsEnabled(), c.glows) << EnumName(c.state);
    }
}

TEST(ShardItem, GoesOnGlowingWhenItIsShownAgain) {
    TestGame game;
    ShardItem* shard = Instantiate<ShardItem>("Prefabs/Shards/Shard");
    shard->Init(Played);
    game.Run(1_s);
    // The same state a second time, while the first glow has already run for a second. Half a
    // second later the glow must still be above 2.
    shard->Init(Played);
    game.Run(0.5_s);
    EXPECT_GT(shard->renderer->material->GetFloat("_Glow"), 2);
}

TEST(ShardItem, FilmsItselfAlone) {
    TestGame game({.draw = true});
    std::vector<ShardItem*> shards;
    for (int i = 0; i < 2; ++i) {
        shards.push_back(Instantiate<ShardItem>("Prefabs/Shards/Shard"));
        shards.back()->Init(Normal);
    }
    // Neither shard has been moved since it was made, so the colour tells whose picture it is: the
    // red one has hardly any green.
    shards[1]->renderer->color = Color::Red;
    game.Frame();
    Pixels picture = Renderer::Read(shards[0]->GetTexture().get());
    EXPECT_EQ(picture.width, 256);
    EXPECT_GT(picture.At(128, 128).a, 0.9f);
    EXPECT_GT(picture.At(128, 128).g, 0.2f) << "not the red one";
    EXPECT_LT(Renderer::Read(shards[1]->GetTexture().get()).At(128, 128).g, 0.2f) << "not the white one";
    // Columns 2 and 253 lie equally far from the two edges of the 256 pixels, and must be fully
    // transparent.
    for (int x : {2, 253}) EXPECT_EQ(picture.At(x, 128).a, 0) << "the neighbour would reach in here";
}
