/*
 * Checks how the sound manager plays music and effects and what it tells its listeners. The
 * fixture writes the events for start, stop and error into one string, which the tests compare
 * with the expected text and empty as they go. Music given as a clip starts at once, while music
 * given by name is loaded first and blocks other requests until it has arrived or failed. Pausing,
 * muting and unloading are tried on music that is playing, since they must not be taken for its
 * end.
 */
#include "audio/SoundManager.h"

#include <gtest/gtest.h>

#include "audio/AudioController.h"
#include "core/records/save/ConfigData.h"
#include "saves/DataManager.h"
#include "support/PlayerGame.h"
#include "support/Wav.h"

namespace {

struct Sounds : testing::Test {
    PlayerGame game;
    // Both references come from the running game, so game has to be declared before them.
    SoundManager& sound = *G::Sound();
    AudioSource& music = *G::AudioController()->MasterMusicAudioSource;
    std::string events;
    int framesPlayed = 0;

    Sounds() {
        sound.OnBGMPlay += [this](AudioSource* source, bool success, float position) {
            events += Format("play {0} {1} {2:f1};", source->Clip()->name, success, position);
        };
        sound.OnBGMPlaying += [this] { ++framesPlayed; };
        sound.OnBGMStop += [this](std::string name, bool wasPlaying, bool success, float position) {
            // The stop event must come before the source lets go of its clip, because listeners
            // read the clip to find out what has ended.
            EXPECT_EQ(music.Clip()->name, name) << "the jukebox looks there for what comes next";
            events += Format("stop {0} {1} {2} {3:f1};", name, wasPlaying, success, position);
        };
        sound.OnError += [this](std::string, std::string message) { events += message + ";"; };
    }
    // Returns what has happened since the last call and leaves the record empty.
    std::string TakeEvents() { return std::exchange(events, ""); }
};

}  // namespace

TEST_F(Sounds, MusicTellsWhereItIsAndWhenItHasEnded) {
    // A weak pointer does not keep the clip alive. With made gone after the block, expired() shows
    // that neither the manager nor the source holds on to a clip that has ended.
    std::weak_ptr<AudioClip> clip;
    {
        auto made = MakeClip("walk", 2);
        clip = made;
        EXPECT_TRUE(sound.PlayBGM(made, 0, 1.5f));
    }
    EXPECT_EQ(TakeEvents(), "play walk True 1.5;");
    // Starting at 1.5 s of 2 s leaves half a second: 20 frames do not reach the end, 40 do.
    // OnBGMPlaying comes once per frame in between.
    game.Frames(20);
    EXPECT_EQ(framesPlayed, 20);
    game.Frames(20);
    EXPECT_EQ(TakeEvents(), "stop walk True True 2.0;");
    EXPECT_TRUE(clip.expired());
}

TEST_F(Sounds, MusicStopsWhenItIsTold) {
    struct Case {
        std::function<bool()> stop;
        std::string events;
    };
    // The event lists name, whether it was playing, success and position, so a paused clip gives
    // False in second place. Empty events stand for a refusal: stopping "run" while "walk" plays
    // returns false and lets the music go on.
    const Case cases[] = {
        {[&] { return sound.StopBGM(); }, "stop walk True True 0.5;"},
        {[&] { return sound.StopBGM("walk", 3); }, "stop walk True True 0.5;"},
        {[&] { return sound.StopBGM(music.Clip()); }, "stop walk True True 0.5;"},
        {[&] { return sound.PauseBGM() && sound.StopBGM(); }, "stop walk False True 0.5;"},
        {[&] { return sound.StopBGM("run"); }, ""},
    };
    for (const Case& c : cases) {
        sound.PlayBGM(MakeClip("walk", 2));
        game.Run(0.5_s);
        // Drops the start event, so that just the effect of the stop is compared.
        TakeEvents();
        EXPECT_EQ(c.stop(), !c.events.empty());
        EXPECT_EQ(TakeEvents(), c.events);
        EXPECT_EQ(music.IsPlaying(), c.events.empty());
        game.Frame();
        EXPECT_EQ(TakeEvents(), "") << "it is told once";
    }
}

// The pause of 5 s is longer than the whole clip and still does not count: 0.5 s before and 1 s
// after make 1.5 s. Resuming raises no second start event.
TEST_F(Sounds, PausedMusicHasNotEnded) {
    sound.PlayBGM(MakeClip("walk", 2));
    game.Run(0.5_s);
    sound.PauseBGM();
    game.Run(5_s);
    sound.UnPauseBGM();
    game.Run(1_s);
    EXPECT_EQ(TakeEvents(), "play walk True 0.0;");
    EXPECT_NEAR(music.PlayTime().value, 1.5, 0.01);
}

TEST_F(Sounds, MusicByNameComesFromItsBundle) {
    game.Start();
    // Accepted now, although the start event comes when the bundle has been loaded; the start
    // position of 20 s has to survive the wait.
    EXPECT_TRUE(sound.PlayBGM("first-drops", 0, 20));
    EXPECT_FALSE(sound.PlayBGM(MakeClip("walk", 2))) << "the other one is on its way";
    EXPECT_TRUE(game.RunUntil([&] { return music.IsPlaying(); }));
    EXPECT_EQ(TakeEvents(), "play first-drops True 20.0;");
}

// Two failures, a name without a file and a missing source. Neither may leave the manager waiting
// for music that never comes, so the last PlayBGM has to be accepted.
TEST_F(Sounds, MusicThatCannotPlayLeavesTheWayFree) {
    game.Start();
    for (const char* error : {"not found in ProjectResources", "not found in ProjectResources",
                              "BGM from server", "BGM from resource"})
        game.ExpectError(error);
    sound.PlayBGM("unwritten");
    game.Run(1_s);
    EXPECT_EQ(TakeEvents(), "Failed to load BGM 'unwritten';");

    G::AudioController()->MasterMusicAudioSource = nullptr;
    EXPECT_FALSE(sound.PlayBGM(MakeClip("walk", 2)));
    // The fixture's reference still points to the source, so it can be put back.
    G::AudioController()->MasterMusicAudioSource = &music;
    EXPECT_TRUE(sound.PlayBGM(MakeClip("walk", 2)));
}

TEST_F(Sounds, UnloadingLeavesAClipToThoseWhoPlayIt) {
    auto clip = MakeClip("walk", 2);
    sound.PlayBGM(clip);
    bool isUnloaded = false;
    // The callback comes before Unload returns, but the clip keeps its bytes because the source is
    // still playing it.
    sound.Unload(clip, [&] { isUnloaded = true; });
    EXPECT_TRUE(isUnloaded);
    game.Run(0.5_s);
    EXPECT_TRUE(music.IsPlaying());
    EXPECT_TRUE(clip->bytes);
}

TEST_F(Sounds, EffectsPlayAsLoudAsThePlayerWantsAndStopByName) {
    AudioSource& effects = *G::AudioController()->MasterSFXAudioSource;
    sound.SetSFXVolume(0.5f);
    // Started by its path and stopped by the bare clip name. StopSFX returns false for another
    // name, and also once the effect has already been stopped.
    sound.PlaySFX("SFX/chime");
    ASSERT_TRUE(game.RunUntil([&] { return effects.IsPlaying(); }, 1_s));
    EXPECT_EQ(effects.volume, 0.5f);
    EXPECT_FALSE(sound.StopSFX("click"));
    EXPECT_TRUE(sound.StopSFX("chime"));
    EXPECT_FALSE(effects.IsPlaying());
    EXPECT_FALSE(sound.StopSFX("chime"));
}

TEST_F(Sounds, MutedMusicKeepsItsVolumeForLater) {
    sound.PlayBGM(MakeClip("walk", 2));
    sound.MuteBGM();
    EXPECT_EQ(sound.BGMVolume(), 0);
    // While muted, a new volume goes to the mixer and the settings, not to the source, which stays
    // at 0 until UnmuteBGM applies it. The -18 is the mixer's step for 0.5.
    sound.SetBGMVolume(0.5f);
    EXPECT_EQ(music.volume, 0);
    EXPECT_EQ(AudioMixer::Get("MasterMusicVolume"), -18);
    EXPECT_EQ(G::Data().ConfigData->BGMVolume, 0.5f);
    sound.UnmuteBGM();
    EXPECT_EQ(music.volume, 0.5f);
    EXPECT_FALSE(music.mute);
}
