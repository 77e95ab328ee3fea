/*
 * Checks audio sources, the mixer and the loading of clips against short WAV files made by the
 * test. Most tests need no audio card: they run frames of a given length and ask the source for
 * its play time and whether it is playing. The test of loudness opens the audio output for tests
 * and measures rendered samples instead. Play time follows real time, so the length given to a
 * frame is what counts, not the time scale.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "platform/assets/Resources.h"
#include "platform/audio/Audio.h"
#include "platform/audio/AudioSource.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"
#include "support/Wav.h"

namespace {

struct AudioSources : testing::Test {
    TestGame game;
    AudioSource* source;

    AudioSources() {
        Folders::Content() = game.folder.string();
        Files::Write(Folders::Content() + "/sounds/second.wav", Wav(1));
        Files::Write(Folders::Content() + "/sounds/short.wav", Wav(0.25));
        source = SceneObject::Create("sound")->AddComponent<AudioSource>();
    }
    // Loads through Resources, so two calls give the same object while it is held. Tests that set
    // or compare the same clip twice rely on this.
    std::shared_ptr<AudioClip> Clip(const char* name) { return Resources::Load<AudioClip>(name); }

    // The loudest sample of the next frame.
    float Loudness() {
        // The frame must come first, as it passes the source's current settings on to what is
        // rendered. Samples swing to both sides of zero, hence abs.
        game.Frame();
        float loudest = 0;
        for (float sample : Audio::Render(735)) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
};

}  // namespace

TEST_F(AudioSources, PlayTimeFollowsRealTimeExactly) {
    source->SetClip(Clip("second"));
    EXPECT_EQ(source->Clip()->Length(), 1_s);
    // Even with the game's time stopped, a sound goes on.
    Time::SetScale(0);
    source->Play();
    for (int i = 1; i < 10; ++i) {
        game.Frame(0.1);
        EXPECT_NEAR(source->PlayTime().value, i * 0.1, 1e-9);
    }
    EXPECT_TRUE(source->IsPlaying());
    // Slightly more than 0.1, so that the end is passed whatever the rounding of ten added steps.
    // After the end the time is back at 0, but the clip stays set.
    game.Frame(0.1001);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->PlayTime(), 0_s);
    EXPECT_EQ(source->Clip(), Clip("second"));
}

TEST_F(AudioSources, ALoopGoesOnAndFinishesItsRoundWhenSwitchedOff) {
    source->SetClip(Clip("second"));
    source->loop = true;
    source->Play();
    // 3.25 s are three full rounds and a quarter. Switching the loop off lets the current round
    // finish: 0.95 is still playing, 1.05 is over.
    game.Frame(3.25);
    EXPECT_NEAR(source->PlayTime().value, 0.25, 1e-9);
    source->loop = false;
    game.Frame(0.7);
    EXPECT_TRUE(source->IsPlaying());
    game.Frame(0.1);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSources, PauseResumeAndStop) {
    source->SetClip(Clip("second"));
    source->Resume();  // never paused
    EXPECT_FALSE(source->IsPlaying());

    // A time set before Play is where a stopped source begins, so 0.1 s later it stands at 0.6.
    // The 5 s of the pause do not count.
    source->SetPlayTime(0.5_s);
    source->Play();
    game.Frame(0.1);
    source->Pause();
    game.Frame(5);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_NEAR(source->PlayTime().value, 0.6, 1e-9);
    source->Resume();
    game.Frame(0.1);
    EXPECT_NEAR(source->PlayTime().value, 0.7, 1e-9);

    source->Play();  // again from the beginning
    EXPECT_EQ(source->PlayTime(), 0_s);
    game.Frame(0.1);
    source->Stop();
    EXPECT_EQ(source->PlayTime(), 0_s);
    // Resume only continues a pause. After Stop, as at the start of the test, it does nothing.
    source->Resume();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSources, AnotherClipStopsTheSource) {
    source->SetClip(Clip("second"));
    source->Play();
    game.Frame(0.1);
    // Setting the clip that is already there must not interrupt it; only a different one stops the
    // source and rewinds it.
    source->SetClip(Clip("second"));
    EXPECT_TRUE(source->IsPlaying());
    source->SetClip(Clip("short"));
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->PlayTime(), 0_s);
}

TEST_F(AudioSources, SoundsPlayedOnceRunBesideTheClip) {
    source->SetClip(Clip("second"));
    source->Play();
    source->PlayOnce(Clip("short"));
    game.Frame(0.1);
    EXPECT_NEAR(source->PlayTime().value, 0.1, 1e-9);
    // Taking the clip away ends only the clip. IsPlaying stays true until the sound played once is
    // over: 0.1 s and 0.2 s together exceed its 0.25 s.
    source->SetClip(nullptr);
    EXPECT_TRUE(source->IsPlaying());
    game.Frame(0.2);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioSources, PlayWithTheActivityOfTheirObject) {
    source->SetClip(Clip("second"));
    source->playOnAwake = true;
    source->object->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    source->object->SetActive(true);
    EXPECT_TRUE(source->IsPlaying());

    // With playOnAwake off, it is the Play asked for while the object was hidden that starts the
    // sound once the object is shown.
    source->playOnAwake = false;
    source->object->SetActive(false);
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
    source->object->SetActive(true);
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(AudioSources, AClipLivesAsLongAsSomebodyPlaysIt) {
    std::shared_ptr<AudioClip> held = Clip("short");
    std::weak_ptr<AudioClip> clip = held;
    // The pointer is moved, not copied, so the test keeps no share of the clip. The weak pointer
    // then shows that the source holds the clip while it sounds and lets it go afterwards.
    source->PlayOnce(std::move(held));
    game.Frame(0.1);
    EXPECT_FALSE(clip.expired());
    game.Frame(0.2);
    EXPECT_TRUE(clip.expired());
}

TEST_F(AudioSources, SoundAsLoudAsTheyAndTheMixerSay) {
    Audio::OpenForTest();
    source->SetClip(Clip("second"));
    source->loop = true;
    source->Play();
    // The first measurement is thrown away because the volume is still gliding up; the second is
    // the reference for the factors below.
    Loudness();
    float full = Loudness();
    EXPECT_GT(full, 0.2);

    struct Case {
        float volume;
        bool mute;
        AudioGroup group;
        const char* parameter;
        float decibels, factor;
    };
    // Decibels become a factor of 10^(dB / 20), so -20 gives 0.1, and the logarithm of 0, minus
    // infinity, gives silence. The main volume acts on both groups, the others only on their own,
    // and an unknown parameter changes nothing.
    const Case cases[] = {
        {0.5, false, AudioGroup::Effects, "MasterMainVolume", 0, 0.5},
        {1, true, AudioGroup::Effects, "MasterMainVolume", 0, 0},
        {1, false, AudioGroup::Effects, "MasterAmbSfxVolume", -20, 0.1},
        {1, false, AudioGroup::Effects, "MasterMusicVolume", -20, 1},
        {1, false, AudioGroup::Music, "MasterMusicVolume", -20, 0.1},
        {1, false, AudioGroup::Music, "MasterMainVolume", std::log10(0.0f) * 20, 0},
        {1, false, AudioGroup::Music, "Unheard", -80, 1},
    };
    for (const Case& c : cases) {
        source->volume = c.volume;
        source->mute = c.mute;
        source->group = c.group;
        AudioMixer::Set(c.parameter, c.decibels);
        Loudness();  // the card glides to a new volume
        EXPECT_NEAR(Loudness(), full * c.factor, 0.01) << c.parameter << c.decibels;
        // The mixer keeps its values between cases, so each one is set back to 0 dB.
        AudioMixer::Set(c.parameter, 0);
    }
    // Also where the loop begins anew, there is no gap.
    source->volume = 1, source->mute = false;
    Loudness();
    for (int i = 0; i < 100; ++i) EXPECT_NEAR(Loudness(), full, 0.01);
    // Stopping glides too: one frame fades out, and only the next must be exactly silent.
    source->Stop();
    Loudness();
    EXPECT_EQ(Loudness(), 0);
}

TEST(AudioMixer, SilenceIsEightyDecibelsDown) {
    TestGame game;
    // The last two values are minus infinity and NaN. NaN makes ordered comparisons false, so it
    // can slip through a clamp, and it must still end as -80.
    for (float decibels : {-80.0f, -200.0f, std::log10(0.0f), std::log10(-1.0f)}) {
        EXPECT_TRUE(AudioMixer::Set("MasterMusicVolume", decibels));
        EXPECT_EQ(AudioMixer::Get("MasterMusicVolume"), -80);
    }
    EXPECT_FALSE(AudioMixer::Set("Unheard", 3));
}

TEST(AudioClip, DamagedOnesAreNull) {
    TestGame game;
    Folders::Content() = game.folder.string();
    // An empty file, one that is no WAV, a WAV without samples and one cut off after 30 bytes. A
    // sound of length 0 counts as damaged, too.
    for (const std::string& bytes : {std::string(), std::string("nonsense"), Wav(0), Wav(1).substr(0, 30)}) {
        Files::Write(Folders::Content() + "/sounds/x.wav", bytes);
        game.ExpectError("sounds/x.wav");
        EXPECT_FALSE(Resources::Load<AudioClip>("x")) << bytes.size();
    }
}
