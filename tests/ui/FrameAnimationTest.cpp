/*
 * Plays flip books of pictures and sequences of child objects, and writes down what is visible as
 * time passes. FlipBook builds an animation of three pictures on two image layers, and Shown reads
 * the picture of a layer; Lights does the same for sequences by naming the active children. Many
 * tests join these readings to one string, so a single comparison covers order, length and end.
 */
#include "platform/base/Time.h"
#include "support/TestGame.h"
#include "ui/effects/PrefabSequencePlayer.h"
#include "ui/effects/SpriteAnimation.h"

namespace {

// The settings are pasted between two other members of the object, with the commas already in
// place. They must be at least one JSON member and have no comma at either end.
std::string FlipBook(const std::string& settings) {
    return R"({ "name": "book",
        "SpriteAnimation": { "isUsingSpriteRenderer": false, )" +
           settings + R"(, "spriteList": ["effects/flame-1", "effects/flame-2", "effects/flame-3"] },
        "children": [{ "name": "image1", "Image": {} }, { "name": "image2", "Image": {} }] })";
}

// A layer without a picture gives an empty text instead of reaching through null.
std::string Shown(const TestGame& game, const std::string& layer) {
    const auto& sprite = game.Get<Image>(layer).sprite;
    return sprite ? sprite->name : "";
}

}  // namespace

TEST(SpriteAnimation, SwapsOncePerFrameAndStopsOnTheLastPicture) {
    TestGame game;
    game.Make(FlipBook(R"("isLooping": false, "frameLength": 0)"));
    std::string seen = Shown(game, "image1");
    // The first reading is taken before any frame. A length of 0 then swaps with each frame until
    // flame-3, where the remaining three frames change nothing.
    for (int frame = 0; frame < 5; ++frame) {
        game.Frame();
        seen += " " + Shown(game, "image1");
    }
    EXPECT_EQ(seen, "flame-1 flame-2 flame-3 flame-3 flame-3 flame-3");
}

TEST(SpriteAnimation, FadesTheNextPictureInOverThePresentOne) {
    TestGame game;
    game.Make(FlipBook(R"("animationMode": "fadeIn", "frameLength": 1)"));
    // Halfway through the first picture, the next one lies on the second layer at about half its
    // alpha.
    game.Run(0.5_s);
    EXPECT_EQ(Shown(game, "image1") + Shown(game, "image2"), "flame-1flame-2");
    EXPECT_NEAR(game.Get<Image>("image2").color.a, 0.5f, 0.05f);
    game.Run(2_s);  // in the last picture it fades to the first
    EXPECT_EQ(Shown(game, "image1") + Shown(game, "image2"), "flame-3flame-1");
    EXPECT_EQ(game.Get<Image>("image1").color.a, 1);
}

TEST(SpriteAnimation, OnlySomeModesSlowDownWithTheGame) {
    const std::pair<const char*, const char*> cases[] = {
        {"swap", "flame-2"}, {"fadeIn", "flame-3"}, {"fadeInOut", "flame-3"}, {"fadeInOutThirds", "flame-2"}};
    for (auto [mode, shown] : cases) {
        TestGame game;
        Time::SetScale(0.5);
        game.Make(FlipBook(std::string(R"("frameLength": 1, "animationMode": ")") + mode + '"'));
        // At half speed these are 1.25 s of game time. Modes that heed the scale have changed once
        // and show flame-2; the others count the full 2.5 s and are at flame-3.
        game.Run(2.5_s);
        EXPECT_EQ(Shown(game, "image1"), shown) << mode;
    }
}

TEST(SpriteAnimation, TintsWithOrWithoutTheAlpha) {
    struct Case {
        bool overrideAlpha, multiplyAlpha;
        float alpha;
    };
    // The old alpha is 0.5 and the new one 0.4. Overriding with multiplying gives 0.5 * 0.4 = 0.2,
    // overriding alone takes 0.4, and without overriding 0.5 stays whatever the other flag says.
    for (const Case& c :
         {Case{true, true, 0.2f}, {true, false, 0.4f}, {false, false, 0.5f}, {false, true, 0.5f}}) {
        SpriteAnimation animation;
        animation.TargetColor = {1, 1, 1, 0.5f};
        animation.ChangeColor({1, 0, 0, 0.4f}, c.overrideAlpha, c.multiplyAlpha);
        EXPECT_EQ(animation.TargetColor, (Color{1, 0, 0, c.alpha})) << c.overrideAlpha << c.multiplyAlpha;
    }
}

// ---- Sequences

namespace {

std::string Lights(const TestGame& game) {
    std::string lit;
    for (const char* name : {"a", "b", "c"})
        if (game.Find(name)->IsActive()) lit += name;
    return lit;
}

}  // namespace

TEST(PrefabSequencePlayer, ShowsOneAfterAnotherWithSequencesInside) {
    TestGame game;
    game.Make(R"({ "PrefabSequencePlayer": { "prefabSequences": ["a", "inner"] }, "children": [
        { "name": "a", "active": false },
        { "name": "inner", "active": false,
          "PrefabSequencePlayer": { "isNestedSequence": true, "delay": 1, "duration": 2,
                                    "sequenceType": "allAtOnce", "prefabSequences": ["b", "c"] },
          "children": [{ "name": "b", "active": false }, { "name": "c", "active": false }] }] })");
    std::string seen;
    for (int second = 0; second < 6; ++second) {
        // Readings fall in the middle of each second. At 0.5 s a is lit, at 1.5 s the inner delay
        // leaves all dark, at 2.5 and 3.5 s b and c shine together for their two seconds, and
        // after that nothing does.
        game.Run(second == 0 ? 0.5_s : 1_s);
        seen += Lights(game) + ",";
    }
    EXPECT_EQ(seen, "a,,bc,bc,,,");
}

TEST(PrefabSequencePlayer, PlaysARandomLoopAsOftenAsAsked) {
    TestGame game;
    game.Make(R"({ "PrefabSequencePlayer": { "sequenceType": "randomLoop", "loops": 2,
                                             "prefabSequences": ["a", "b", "c"] },
        "children": [{ "name": "a", "active": false }, { "name": "b", "active": false },
                     { "name": "c", "active": false }] })");
    std::string seen;
    for (int second = 0; second < 8; ++second) {
        game.Run(second == 0 ? 0.5_s : 1_s);
        seen += Lights(game);
    }
    // Two loops of three lights fill six of the eight readings, and the last two are empty. The
    // length must be certain before sorting, which reaches three letters in.
    ASSERT_EQ(seen.size(), 6u) << seen;
    // The order within a loop is random, so each loop is sorted by itself. Sorting all six
    // together would also accept a loop that shows one light twice.
    std::sort(seen.begin(), seen.begin() + 3);
    std::sort(seen.begin() + 3, seen.end());
    EXPECT_EQ(seen, "abcabc");
}

TEST(PrefabSequencePlayer, EndsInnerSequencesWithTheOuterOne) {
    TestGame game;
    SceneObject* outer = game.Make(R"({ "PrefabSequencePlayer": { "sequenceType": "allAtOnce", "duration": 9,
                                                                  "prefabSequences": ["inner"] },
        "children": [{ "name": "inner", "active": false,
          "PrefabSequencePlayer": { "isNestedSequence": true, "prefabSequences": ["a", "b", "c"] },
          "children": [{ "name": "a", "active": false }, { "name": "b", "active": false },
                       { "name": "c", "active": false }] }] })");
    game.Run(0.5_s);
    EXPECT_EQ(Lights(game), "a");
    // At 1.5 s it would be b's turn. The check asks for b's own flag, as b is out of sight anyway
    // under a hidden parent.
    outer->SetActive(false);
    game.Run(1_s);
    EXPECT_FALSE(game.Find("b")->IsActiveSelf());
}
