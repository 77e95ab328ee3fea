/*
 * Sets off visual effects one by one and checks what they leave on the screen. Most tests build a
 * small object from inline JSON or load the sample level, run the game's clock to either side of
 * the moment in question, and look at what is shown, where it is or which value it has. Pooled
 * objects get special care: they live more than once, so a second life must not inherit the time
 * or the picture of the first.
 */
#include "hidden_object/level/HOComboVFX.h"
#include "menus/UIManager.h"
#include "menus/VibrateEffect.h"
#include "platform/app/Device.h"
#include "platform/assets/Resources.h"
#include "platform/base/Screen.h"
#include "platform/draw/Particles.h"
#include "platform/object/Scenes.h"
#include "platform/object/SpawnPool.h"
#include "platform/ui/Input.h"
#include "support/BrighterVideo.h"
#include "support/TestGame.h"
#include "ui/effects/BackgroundCanvasScaler.h"
#include "ui/effects/DialogBoxShake.h"
#include "ui/effects/DynamiteTextCounter.h"
#include "ui/effects/MotionDetector.h"
#include "ui/effects/VFXManager.h"
#include "ui/effects/VideoTrigger.h"
#include "ui/effects/VivuzivParticleFX.h"

// ---- Effects by name

TEST(VFXManager, PlaysAnEffectOnItsCanvasAndUsesItAgain) {
    TestGame game;
    VFXManager& effects = *G::VFXManager();
    effects.ShowVFX(VFX::Firework_blue, {10, 20});
    Ref<SceneObject> first = game.Find("Firework_blue");
    EXPECT_EQ(first->Parent(), effects.VFXCanvas);
    EXPECT_EQ(first->LocalPosition(), Vector3(10, 20));

    // The effect must outlast its own end: it is switched off, not destroyed, and the second
    // request, this time by name, wakes the same object.
    game.Run(5_s);
    ASSERT_TRUE(first);
    EXPECT_FALSE(first->IsActive());
    effects.ShowVFX("Firework_blue", {});
    EXPECT_TRUE(first->IsActive());

    // An unknown name adds nothing, so the canvas keeps the one child that both requests shared.
    effects.ShowVFX("no such effect", {});
    EXPECT_EQ(effects.VFXCanvas->ChildCount(), 1);
}

TEST(DestroyAfterSeconds, CountsAnewForEachLife) {
    TestGame game;
    auto effect = Template::Read(R"({ "DestroyAfterSeconds": 1 })", "effect");
    SceneObject* copy = Spawn(effect->Root());
    game.Run(0.7_s);
    Despawn(copy);
    // The pool has to hand back the very same object, or the checks below would look at one that
    // has no earlier life.
    ASSERT_EQ(Spawn(effect->Root()), copy);
    // Both lives together now make 1.4 s, beyond the limit of 1, so the copy is still active only
    // if the count began anew. At 1.2 s of its second life it is gone.
    game.Run(0.7_s);
    EXPECT_TRUE(copy->IsActive());
    game.Run(0.5_s);
    EXPECT_FALSE(copy->IsActive());
}

TEST(DestroyAfterSeconds, EndsTheVideoOfWhatItPutsAway) {
    TestGame game;
    auto effect = Template::Read(
        R"({ "size": [9, 9], "VideoPlayer": {}, "VideoTrigger": {}, "DestroyAfterSeconds": 1 })", "effect");
    SceneObject* copy = Spawn(effect->Root());
    auto player = copy->GetComponent<VideoPlayer>();
    player->SetClip(BrighterVideo::Clip());
    player->Play();
    game.Run(0.5_s);
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_TRUE(copy->GetComponent<RawImage>()->IsEnabled());
    game.Run(1_s);
    EXPECT_EQ(player->Frame(), 0);
    EXPECT_FALSE(copy->GetComponent<RawImage>()->IsEnabled());
    // Nobody calls Play this time: the copy comes back from the pool with its clip and has to
    // start the picture by itself.
    Spawn(effect->Root());
    game.Run(0.5_s);
    EXPECT_TRUE(copy->GetComponent<RawImage>()->IsEnabled());
}

// ---- Effects that others set off

TEST(DialogBoxShake, ComesBackToItsPlaceAlsoWhenShakenTwice) {
    TestGame game;
    auto box = game.Make(R"({ "pos": [100, 50], "DialogBoxShake": { "duration": 1 } })")
                   ->GetComponent<DialogBoxShake>();
    Vector3 position = box->object->Position();
    int finished = 0;
    // Set by hand, so that finding it false at the end is the work of the shake.
    box->isReady = true;
    box->Activate([&] { ++finished; });
    game.Run(0.33_s);
    EXPECT_NE(box->object->Position(), position);
    // The first shake lasts 1 s and is only 0.33 s old, so the box is off its place here. If this
    // call took the present position for the place to return to, the box would end up shifted.
    // Both callbacks are still due.
    box->Activate([&] { ++finished; });
    game.Run(1.2_s);
    EXPECT_EQ(box->object->Position(), position);
    EXPECT_EQ(finished, 2);
    EXPECT_FALSE(box->isReady);
}

TEST(VibrateEffect, HonoursThePlayersSetting) {
    TestGame game;
    // The count belongs to the device and not to this game, so the test compares with its value at
    // the start instead of with zero.
    int before = Device::VibrationCount();
    G::UI()->isVibrateActive(false);
    VibrateEffect::Activate();
    EXPECT_EQ(Device::VibrationCount(), before);
    G::UI()->isVibrateActive(true);
    VibrateEffect::Activate();
    EXPECT_EQ(Device::VibrationCount(), before + 1);
}

TEST(VivuzivParticleFX, CollectsWhatItSpread) {
    TestGame game;
    // The particles live for 60 s and the test takes 1.4 s, so a count of zero cannot come from
    // their age. As they do not play on enabling, the six are those of the two bursts.
    auto burst = game.Make(R"({ "VivuzivParticleFX": { "speed": 2000, "target": "purse" },
                                "Particles": { "playOnEnable": false, "lifetime": { "least": 60, "most": 60 } },
                                "children": [{ "name": "purse", "pos": [800, 300] }] })")
                     ->GetComponent<VivuzivParticleFX>();
    burst->EmitParticles(3);
    burst->EmitParticles(3);
    // One flight starts after both bursts and has to gather the particles of both.
    burst->StartRoutine(burst->FlyToTarget());
    game.Run(0.4_s);
    EXPECT_EQ(burst->m_System->Count(), 6);
    game.Run(1_s);
    EXPECT_EQ(burst->m_System->Count(), 0);
}

// ---- Effects of a level

namespace {

// The sample level and its combo effect. The order of the members matters: they are initialised
// from top to bottom, and the combo bar can be found only once the level is loaded.
struct ComboGame : TestGame {
    SceneObject* level = Load("Samples/Effects/Level");
    HOComboVFX& combo = *Find("comboBar")->GetComponentInParents<HOComboVFX>();
};

}  // namespace

TEST(HOComboVFX, FlashesInTheColourOfTheStreak) {
    ComboGame game;
    HOComboVFX& combo = game.combo;
    game.Frame();
    EXPECT_TRUE(game.IsShown("explosion"));  // the present rating counts as one
    game.Run(0.6_s);
    EXPECT_FALSE(game.IsShown("explosion"));
    // The flash must show at once, with no frame between the change and the check. A rating of 5
    // takes the water colour and 6 the fire colour; falling back to 0 flashes as well and keeps
    // the fire colour.
    for (auto [rating, color] : {std::pair{5, combo.water}, {6, combo.fire}, {0, combo.fire}}) {
        combo.HOData->starRating = rating;
        EXPECT_TRUE(game.IsShown("explosion")) << rating;
        EXPECT_EQ(combo.shockwave->color, color) << rating;
        game.Run(0.6_s);
        EXPECT_FALSE(game.IsShown("explosion")) << rating;
    }
}

TEST(HOComboVFX, FlashesInFullForEachOfTwoQuickStreaks) {
    ComboGame game;
    game.Run(1_s);
    // The second streak comes 0.4 s after the first. At 0.8 s the first flash would be over, as
    // one is gone within 0.6 s, so what still shows belongs to the second. An end left over from
    // the first would cut it short.
    for (int rating : {5, 6}) {
        game.combo.HOData->starRating = rating;
        game.Run(0.4_s);
    }
    EXPECT_TRUE(game.IsShown("explosion"));
    game.Run(0.2_s);
    EXPECT_FALSE(game.IsShown("explosion"));
}

TEST(HOComboVFX, LeavesTheBarInItsPlaceHoweverQuicklyCombosCome) {
    ComboGame game;
    HOComboVFX& combo = game.combo;
    Vector3 position = combo.parentTransform->LocalPosition();
    // The nine changes come 0.07 s apart, and the place is compared after a second of quiet, so
    // small shifts that add up would be found.
    for (int count = 1; count < 10; ++count) {
        combo.HOData->comboCounter = count;
        game.Run(0.07_s);
    }
    game.Run(1_s);
    EXPECT_EQ(combo.parentTransform->LocalPosition(), position);
}

TEST(DroneFullGlow, ShowsWhileItsOwnDroneIsFull) {
    TestGame game;
    game.Load("Samples/Effects/Level");
    game.Frame();
    HOScriptableData& level = *HOScriptableData::myInstance();
    EXPECT_FALSE(game.IsShown("glowMagenta"));
    // No frame runs between setting the flags and looking. Cyan stays dark because its own flag is
    // not set.
    level.droneFull[ObjectColorType::Magenta] = true;
    level.warehouseFull = true;
    EXPECT_TRUE(game.IsShown("glowMagenta"));
    EXPECT_TRUE(game.IsShown("glowWarehouse"));
    EXPECT_FALSE(game.IsShown("glowCyan"));
    level.droneFull[ObjectColorType::Magenta] = false;
    EXPECT_FALSE(game.IsShown("glowMagenta"));
}

// ---- Effects that run by themselves

TEST(DrawingLine, BeginsAgainWhenTheLineIsDrawn) {
    TestGame game;
    SceneObject* line =
        game.Make(R"({ "Image": { "material": "drawn-line" }, "DrawingLine": { "increase": 0.25 } })");
    auto material = line->GetComponent<Image>()->material;
    std::vector<float> seen;
    for (int frame = 0; frame < 30; ++frame) {
        game.Frame();
        // Repeated values are left out, so the list shows the steps and not how many frames each
        // one lasts. Quarters are exact in a float, which allows comparing with equality.
        if (float now = material->GetFloat("_Line"); seen.empty() || seen.back() != now) seen.push_back(now);
        if (frame == 12) line->SetActive(false);  // others may show the same line
    }
    EXPECT_EQ(seen, (std::vector<float>{0.5f, 0.75f, 1, 0, 0.25f, 0.5f, 0.75f}));
}

TEST(BackgroundCanvasScaler, KeepsTheSideThatLetsThePictureCover) {
    struct Case {
        int width, height;
        float match;
    };
    // The first two screens are 2.22 and 1.78 times as wide as high and match by width, which is
    // 0. The third, at 1.33, matches by height, which is 1.
    for (const Case& c : {Case{2400, 1080, 0}, {1920, 1080, 0}, {2048, 1536, 1}}) {
        TestGame game({.width = c.width, .height = c.height});
        SceneObject* canvas = game.Make(R"({ "Canvas": {}, "BackgroundCanvasScaler": {} })");
        game.Frame();
        EXPECT_EQ(canvas->GetComponent<Canvas>()->match, c.match) << c.width;
    }
}

TEST(DynamiteTextCounter, CountsTheMinuteDownAndBeginsAgain) {
    // Whole hours and fractions are dropped: 3725 s are 1 h, 2 min and 5 s.
    EXPECT_EQ(DynamiteTextCounter::GetShortTime(3725), "02:05");
    EXPECT_EQ(DynamiteTextCounter::GetShortTime(59.9f), "00:59");
    TestGame game;
    game.Make(R"({ "name": "clock", "Text": "", "DynamiteTextCounter": {} })");
    std::string seen;
    for (int second = 0; second < 63; ++second) {
        // Starting with half a second puts the readings between two ticks, where small drifts
        // cannot change them. With 59.5 s left the clock reads 00:59, and with 0.5 s left 00:00.
        // The long middle is not kept.
        game.Run(second == 0 ? 0.5_s : 1_s);
        if (second == 0 || second > 58) seen += game.TextOf("clock") + " ";
    }
    EXPECT_EQ(seen, "00:59 00:00 01:00 00:59 00:58 ");
}

TEST(MotionDetector, FollowsTheTiltWithinItsLimits) {
    TestGame game;
    SceneObject* layer = game.Make(R"({ "MotionDetector": { "movementSpeed": [2, 2] } })");
    game.Frame();
    Vector3 rest = Input::Acceleration();
    // At a speed of 2, a tilt of 0.1 moves the layer by 2 and one of -0.2 by -4, which is 20 for a
    // whole unit. The tilt of 9 further down would give 180, but the layer stops at 6 and -10.
    Input::SetAcceleration(rest + Vector3(0.1f, -0.2f));
    game.Frame();
    EXPECT_NEAR(layer->AnchoredPosition().x, 2, 1e-4);
    EXPECT_NEAR(layer->AnchoredPosition().y, -4, 1e-4);
    Input::SetAcceleration(rest + Vector3(9, -9));
    game.Frame();
    EXPECT_EQ(layer->AnchoredPosition(), (Vector2{6, -10}));
}

TEST(PostProcessVolume, ChangesTheWholeScreenWhileItIsActive) {
    // Drawing is switched on because this test reads pixels.
    TestGame game({.width = 64, .height = 64, .draw = true});
    game.Make(R"({ "size": [4000, 4000], "Image": { "color": "#808080" } })");
    game.Frame();
    Color plain = game.Picture().At(5, 50);
    SceneObject* zap = game.Make(R"({ "PostProcessVolume": "Screen/zap" })");
    game.Frame();
    Color cold = game.Picture().At(5, 50);
    // The margins ask for a shift from red to blue that is more than rounding. Once the volume is
    // off, the pixel must be exactly as before.
    EXPECT_LT(cold.r, plain.r - 0.05f);
    EXPECT_GT(cold.b, plain.b + 0.05f);
    zap->SetActive(false);
    game.Frame();
    EXPECT_EQ(game.Picture().At(5, 50), plain);
}

// ---- All of them

TEST(SampleEffects, CanAllBeShown) {
    TestGame game;
    for (const std::string& path : Resources::List("Template", "Samples/Effects")) {
        SCOPED_TRACE(path);
        SceneObject* effect = game.Load(path);
        game.Run(0.5_s);
        // Goes before the next one is loaded, so that the samples do not mix.
        effect->Destroy();
    }
}
