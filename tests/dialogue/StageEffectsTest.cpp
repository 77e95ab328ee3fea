/*
 * Checks the effects that an action of the story can set off on the stage: backgrounds, sounds,
 * pictures held up and some that belong to single chapters. EffectGame brings the story to the
 * waiting action !2, so that a change of KD::step means that an effect has led on, and SecondsOf
 * measures how long that took. The tests also look at what is left on the stage afterwards. Each
 * lead moves the story by one step, so a game offers two waiting actions, !2 and !3, before its
 * closing line.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "backend/GameDBEngine.h"
#include "dialogue/scene/UIDialoguePrefab.h"
#include "dialogue/scene/UIPrefabManager.h"
#include "platform/audio/Audio.h"
#include "platform/base/Time.h"
#include "platform/object/SendByName.h"
#include "platform/text/Culture.h"
#include "support/DeviceBundle.h"
#include "support/StageGame.h"
#include "support/Wav.h"

namespace {

// A line, and then an action that waits until somebody leads on.
struct EffectGame : StageGame {
    explicit EffectGame(const std::string& variables = "") {
        for (const char* name : {"garden", "cellar", "letter", "key"}) MakeDevicePicture(name);
        for (const char* name : {"vfx_garden", "vfx_cellar", "flashback_effect"})
            MakeDeviceBundle(name, {{"templates/" + std::string(name) + ".json", "{}"}});
        MakeDeviceBundle("bell", {{"sounds/bell.wav", Wav(1.5)}});
        Write(1, "1 (Wren-1) before > !2 \n !2 " + variables +
                     " door.Open wait > !3 \n !3 door.Open wait > 4 \n 4 (Narrative) after");
        Open();
        Tap();
        Run(0.1_s);
    }
    // The server names it, but never sends it.
    void Withhold(const std::string& bundle) {
        // No such bundle is made, so loading it has to fail: two errors for each of two attempts,
        // four in all.
        G::GameDB().ProjectResource = std::make_shared<ProjectResource>();
        G::GameDB().ProjectResource->ResourceFiles = {{"Android/AssetBundles/" + bundle, bundle, "", 1}};
        for (int attempt = 0; attempt < 2; ++attempt)
            for (const char* error : {"trying to load from cache", "cache load failed"}) ExpectError(error);
    }
    // Until `effect` leads on; -1 when it does not.
    double SecondsOf(const Action& effect) {
        // The step is noted before the effect runs, so one that leads on within its own call takes
        // 0 seconds. Tests pass {} to measure what remains of an effect already running. Ten
        // seconds without a new step give -1, so nothing longer can be measured.
        double start = Time::Now();
        int step = KD::step;
        effect();
        return RunUntil([&] { return KD::step != step; }, 10_s) ? Time::Now() - start : -1;
    }
    std::string Background() const {
        return Stage().imageBackground->sprite ? Stage().imageBackground->sprite->name : "";
    }
    bool Exists(const char* name) const { return !SceneObject::FindAll(name).empty(); }
};

constexpr double AFewFrames = 0.15;

}  // namespace

// ---- Backgrounds

TEST(StageEffects, ABackgroundTakesTheTimeThatItsActionSays) {
    struct Case {
        const char *variables, *picture;
        double seconds;
    };
    // The fade in alone sets the time: 3 and 1 give 3 seconds, not 4, and 2.5 holds where the
    // action says nothing. A picture that does not exist takes no time, so the story goes on at
    // once.
    const Case cases[] = {
        {"", "garden", 2.5},
        {"(fadeinduration=3 fadeoutduration=1)", "garden", 3},
        {"(fadeinduration=0.5 fadeoutduration=0.25)", "garden", 0.5},
        {"", "nowhere", 0},
    };
    for (const Case& c : cases) {
        EffectGame game(c.variables);
        // This device writes decimals with a comma and thousands with a point; the 0.5 and 0.25 of
        // the script must keep their values all the same.
        Culture::Device() = {.decimalPoint = ",", .thousands = "."};
        if (c.seconds == 0)
            for (const char* error : {"'nowhere' not found", "no background nowhere"})
                game.ExpectError(error);
        auto change = [&] { game.Stage().UI_ChangeBackground(c.picture); };
        EXPECT_NEAR(game.SecondsOf(change), c.seconds, AFewFrames) << c.variables << c.picture;
        EXPECT_EQ(game.Background(), c.seconds ? c.picture : "");
        if (c.seconds) {
            EXPECT_EQ(game.SecondsOf(change), 0) << "it is there already";
        }
    }
}

TEST(StageEffects, TheStoryDoesNotWaitLongForABackground) {
    EffectGame game;
    UIDialogue& stage = game.Stage();
    // While the list of what bundles need may still come, none of them is read.
    game.Withhold("assetbundles");

    EXPECT_NEAR(game.SecondsOf([&] { stage.UI_ChangeBackground("garden"); }), 5, AFewFrames);
    EXPECT_FALSE(stage.isAnimating);
    int step = KD::step;
    EXPECT_TRUE(game.RunUntil([&] { return game.Background() == "garden"; }, 6_s))
        << "better late than never";
    game.Run(3_s);
    // The late picture must not lead on once more, since the story already went on without it
    // after 5 seconds.
    EXPECT_EQ(KD::step, step);
}

TEST(StageEffects, AnotherPlaceComesOutOfTheDark) {
    EffectGame game;
    UIDialogue& stage = game.Stage();
    game.SecondsOf([&] { stage.UI_ChangeBackground("garden"); });
    EXPECT_TRUE(game.Exists("vfx_garden(Clone)"));

    stage.UI_ChangeBackgroundSplitReset("cellar");
    // The whole change takes 0.3 + 1.5 + 2.5 = 4.3 seconds. The look at 1.7 falls just before the
    // first two spans are over, at 1.8, while the characters are hidden; 2.6 seconds then remain.
    game.Run(1.7_s);
    EXPECT_FALSE(stage.characterDialogueLeft->object->IsActive());
    EXPECT_TRUE(stage.isAnimating);
    EXPECT_NEAR(game.SecondsOf({}), 0.3 + 1.5 + 2.5 - 1.7, 2 * AFewFrames);
    EXPECT_EQ(game.Background(), "cellar");
    EXPECT_EQ(stage.imageBackground->object->Size(), (Vector2{2880, 1080}));
    EXPECT_FALSE(game.Exists("vfx_garden(Clone)"));
    EXPECT_TRUE(game.Exists("vfx_cellar(Clone)"));
    EXPECT_FALSE(game.Exists("formerBackground"));
}

TEST(StageEffects, WhatTakesTimeLeadsOnOnlyFromItsOwnAction) {
    using Effect = void (*)(UIDialogue&);
    const Effect effects[] = {
        [](UIDialogue& stage) { stage.UI_ChangeBackground("garden"); },
        [](UIDialogue& stage) { stage.UI_ChangeBackgroundReset("garden"); },
        [](UIDialogue& stage) { stage.UI_HideBackground(); },
        [](UIDialogue& stage) { stage.UI_HideAllCharacter(); },
        [](UIDialogue& stage) { stage.UI_HideDialogueBox(); },
        [](UIDialogue& stage) { stage.UI_ShowBlackOverlay(); },
        [](UIDialogue& stage) { stage.PlaySFX("bell # delay"); },
        [](UIDialogue& stage) { stage.UI_BackgroundShake(1, UIDialogue::NextFromHere()); },
    };
    for (size_t i = 0; i < std::size(effects); ++i) {
        EffectGame game;
        auto play = [&] { effects[i](game.Stage()); };
        play();
        // The effect was started at !2, and this leads on to !3. When it ends it must leave !3
        // alone, which SecondsOf shows by -1. Started again from !3, the same effect has to lead
        // on.
        KD::Next();  // somebody else was quicker
        EXPECT_EQ(game.SecondsOf({}), -1) << "effect " << i;
        EXPECT_FALSE(game.Stage().isAnimating) << "effect " << i;
        EXPECT_GE(game.SecondsOf(play), 0) << "effect " << i;
    }
}

TEST(StageEffects, LateEffectsOfAFormerPlaceAreDropped) {
    EffectGame game;
    UIDialogue& stage = game.Stage();
    // Each effect is called off before a single frame has run, so whatever it still loads or fades
    // comes after the stop. Four seconds outlast the default fade of 2.5, and nothing may have
    // appeared by then.
    stage.PlayFlashback();
    stage.StopFlashback();
    stage.PlaySFX("bell#true");
    stage.StopSFXAudio();
    stage.UI_ChangeBackground("garden");
    stage.UI_HideBackground();
    game.Run(4_s);
    EXPECT_FALSE(game.Exists("flashback_effect(Clone)"));
    EXPECT_FALSE(game.Exists("vfx_garden(Clone)"));
    EXPECT_FALSE(stage.sfxSource->IsPlaying());
    EXPECT_EQ(game.Background(), "");
}

TEST(StageEffects, ADistortedBackgroundIsStraightAgainAlsoWhenThePlaceChanges) {
    EffectGame game;
    UIDialogue& stage = game.Stage();
    game.SecondsOf([&] { stage.UI_ChangeBackground("garden"); });
    stage.PlayDistort();
    game.Run(0.2_s);
    EXPECT_GT(stage.distortMat->GetFloat("_Magnitude"), 0);
    // The place changes while the distortion is at work. One second later the cellar must have no
    // material of its own, and the shared distortMat must be back at 0.
    stage.UI_ChangeBackground("cellar");
    game.Run(1_s);
    EXPECT_EQ(game.Background(), "cellar");
    EXPECT_EQ(stage.imageBackground->material, nullptr);
    EXPECT_EQ(stage.distortMat->GetFloat("_Magnitude"), 0);
}

// ---- Sounds

TEST(StageEffects, SoundsAreHeardOnceOrUntilTheyAreStopped) {
    EffectGame game;
    UIDialogue& stage = game.Stage();
    Audio::OpenForTest();
    // Tells whether something is heard in the last of the frames, not during them, because loudest
    // is set back to 0 for each one.
    auto isHeardAfter = [&](int frames) {
        float loudest = 0;
        for (; frames > 0; --frames) {
            game.Frame();
            loudest = 0;
            for (float sample : Audio::Render(735)) loudest = std::max(loudest, std::abs(sample));
        }
        return loudest > 0.1f;
    };
    // The bell is still heard at frame 60 and is over by frame 120. With #true it goes on at frame
    // 240, and #delay makes the story wait for its end.
    stage.PlaySFX("bell");
    EXPECT_TRUE(isHeardAfter(60));
    EXPECT_FALSE(isHeardAfter(60));
    stage.PlaySFX("bell#true");
    EXPECT_TRUE(isHeardAfter(240));
    // Hiding the stage silences the repeating bell, and showing it brings the bell back without
    // another PlaySFX. Hiding the background ends it.
    for (bool isShown : {false, true}) {
        stage.object->SetActive(isShown);
        EXPECT_EQ(isHeardAfter(60), isShown) << "a level lies over the story, and is left";
    }
    stage.UI_HideBackground();
    EXPECT_FALSE(isHeardAfter(120));
    EXPECT_NEAR(game.SecondsOf([&] { stage.PlaySFX("bell#delay"); }), 1.5, AFewFrames);
}

// ---- Pictures that are held up

namespace {

// The pictures that are to be seen, each with its slot: "Small1:key Small2:letter".
std::string Overlay(const StageGame& game) {
    std::string shown;
    // Empty slots and pictures faded to nothing do not count. The borders are left out by name, so
    // a test that needs them asks IsShown.
    for (Image* image : game.Find("UIPrefabManager")->GetComponentsInChildren<Image>())
        if (image->sprite && image->color.a > 0 && image->object->name != "FullscreenBorders")
            shown += (shown.empty() ? "" : " ") + image->object->Parent()->name + ":" + image->object->name;
    return shown;
}

}  // namespace

TEST(StageOverlay, ShowsPicturesInTheirSlotsUntilTheNextTap) {
    struct Case {
        const char *mode, *shown;
    };
    // Upper and lower case make no difference in the mode, and an unknown one falls back to the
    // first small slot. Every case gets all parameters, but only the modes ending in _2 show
    // name2.
    const Case cases[] = {
        {"small_2", "SlotNarrativeSmall1:key SlotNarrativeSmall2:letter"},
        {"MEDIUM_1", "SlotNarrativeMedium1:key"},
        {"character_2", "SlotDialogue1:key SlotDialogue2:letter"},
        {"fullscreen", "SlotFullscreen:key"},
        {"custom", "SlotCustom:key"},
        {"misspelt", "SlotNarrativeSmall1:key"},
    };
    for (const Case& c : cases) {
        EffectGame game;
        game.Get<UIPrefabManager>("UIPrefabManager")
            .ShowPrefab({{"mode", c.mode},
                         {"duration", "0"},
                         {"name1", "key"},
                         {"name2", "letter"},
                         {"x", "-20.5"},
                         {"y", "0"},
                         {"w", "100"},
                         {"h", "50"}});
        // A duration of 0 means no end of its own: ten seconds pass without a step, and only the
        // tap takes the picture away.
        EXPECT_EQ(game.SecondsOf({}), -1) << c.mode;
        EXPECT_EQ(Overlay(game), c.shown);
        if (c.mode == std::string("custom")) {
            EXPECT_EQ(game.Find("key")->Size(), (Vector2{100, 50}));
        }
        game.Tap();
        game.Run(0.5_s);
        EXPECT_EQ(Overlay(game), "") << c.mode;
    }
}

TEST(StageOverlay, NeverHoldsTheStoryWithoutAPicture) {
    struct Case {
        UIPrefabManager::Variables parameters;
        const char* error;
    };
    // The error names what is missing or unreadable: small_2 needs name2, custom needs x, and soon
    // is no number. With nothing given at all, the duration is named.
    const Case cases[] = {
        {{}, "duration"},
        {{{"mode", "small_2"}, {"duration", "0"}, {"name1", "key"}}, "name2"},
        {{{"mode", "small_1"}, {"duration", "soon"}, {"name1", "key"}}, "duration"},
        {{{"mode", "custom"}, {"duration", "0"}, {"name1", "key"}}, "x"},
    };
    for (const Case& c : cases) {
        EffectGame game;
        game.ExpectError(std::string("without saying its ") + c.error);
        int step = KD::step;
        game.Get<UIPrefabManager>("UIPrefabManager").ShowPrefab(c.parameters);
        // No frame has run since ShowPrefab, so the step must be taken within the call.
        EXPECT_NE(KD::step, step) << c.error;
    }
}

TEST(StageOverlay, IsHeldUpAsLongAsItsActionSaysOnceItIsThere) {
    for (bool isThere : {true, false}) {
        EffectGame game;
        if (!isThere) game.Withhold("far");
        game.Get<UIPrefabManager>("UIPrefabManager")
            .ShowPrefab({{"mode", "small_1"}, {"duration", "15"}, {"name1", isThere ? "key" : "far"}});
        int step = KD::step;
        // Eleven seconds are fewer than the 15 of the action, so a picture that is there stays,
        // and even the tap does not cut it short. One that cannot be loaded must not hold the
        // story that long.
        game.Run(11_s);
        game.Tap();
        EXPECT_EQ(KD::step == step, isThere);
    }
}

TEST(StageOverlay, APageFollowsAPage) {
    EffectGame game;
    UIPrefabManager& overlay = game.Get<UIPrefabManager>("UIPrefabManager");
    overlay.ShowPrefab({{"mode", "fullscreen"}, {"duration", "0"}, {"name1", "key"}});
    game.Run(1_s);
    game.Tap();
    // The second page is asked for straight after the tap, so the end of the first must not take
    // the borders from it. Of its one second, 0.1 is left after 0.9.
    overlay.ShowPrefab({{"mode", "fullscreen"}, {"duration", "1"}, {"name1", "letter"}});
    game.Run(0.9_s);
    EXPECT_EQ(Overlay(game), "SlotFullscreen:letter");
    EXPECT_TRUE(game.IsShown("FullscreenBorders"));
    EXPECT_NEAR(game.SecondsOf({}), 0.1, AFewFrames);
    game.Run(0.5_s);
    EXPECT_EQ(Overlay(game), "");
    EXPECT_FALSE(game.IsShown("FullscreenBorders"));
}

TEST(StageOverlay, PicturesThatStayAreRemovedByNameOrAction) {
    EffectGame game;
    UIPrefabManager& overlay = game.Get<UIPrefabManager>("UIPrefabManager");
    KD::currentActionNode->pauseHere = false;
    auto show = [&] {
        overlay.ShowPrefab({{"mode", "small_2"}, {"duration", "0"}, {"name1", "key"}, {"name2", "letter"}});
        game.Run(1_s);
    };
    show();
    overlay.RemovePrefabByName({{"Name1", "key"}});
    game.Run(0.5_s);
    EXPECT_EQ(Overlay(game), "SlotNarrativeSmall2:letter");
    // The pictures were put up at action !2 and belong to its Id, so 3 leaves the letter where it
    // is and 2 removes it.
    overlay.RemovePrefabByDialogueId({{"Id", "3"}});
    game.Run(0.5_s);
    EXPECT_EQ(Overlay(game), "SlotNarrativeSmall2:letter") << "another action's";
    overlay.RemovePrefabByDialogueId({{"Id", "2"}});
    game.Run(0.5_s);
    EXPECT_EQ(Overlay(game), "");
    show();
    overlay.RemoveAllPrefabs();
    game.Run(0.5_s);
    EXPECT_EQ(Overlay(game), "");
}

// ---- The chapters' own effects

TEST(ChapterEffects, LeadOnWhenTheyAreOver) {
    struct Case {
        const char *script, *method, *children;
        double seconds;
    };
    // Here -1 is the expected result: UI_HideDrone does not lead on within the ten seconds of
    // SecondsOf.
    const Case cases[] = {
        {"UIDialogue001VRQN01E01C01", "UI_BackgroundShake", "_imageDrone _imageBoom _imageFlash", 2},
        {"UIDialogue001VRQN01E01C01", "UI_HideDrone", "_imageDrone _imageBoom _imageFlash", -1},
        {"UIDialogue001VRQN01E02C03", "UI_ShowBaam", "_imageBaam", 1},
    };
    for (const Case& c : cases) {
        EffectGame game;
        std::string children;
        std::stringstream names(c.children);
        // Each name becomes a child object with an Image. All end in a comma, and pop_back drops
        // the last, which JSON does not allow, so a case must name at least one child.
        for (std::string name; names >> name;) children += R"({"name": ")" + name + R"(", "Image": {}},)";
        children.pop_back();
        SceneObject* script =
            game.Make("{\"" + std::string(c.script) + "\": {}, \"children\": [" + children + "]}");
        // The link to the stage is set by hand before the method runs, and so is the name, by
        // which SendByName finds its target.
        script->GetComponent<UIDialoguePrefab>()->dialogue = &game.Stage();
        script->name = "chapter";
        EXPECT_NEAR(game.SecondsOf([&] { SendByName("chapter", c.method); }), c.seconds, AFewFrames)
            << c.script << "." << c.method;
    }
}
