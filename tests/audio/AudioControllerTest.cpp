/*
 * Plays sounds by type through the audio controller, then asks the audio sources and the mixer
 * what came of it. A type leads to the source of its track, so sounds of one track replace each
 * other while another track goes on. The AudioJobs fixture builds a small controller of its own to
 * look at fades and delays half-way; the other tests use the one that comes with the game.
 * Triggers tie a sound to a scene object, and their action decides whether it ends when the object
 * goes.
 */
#include "audio/AudioController.h"

#include <gtest/gtest.h>

#include "audio/SoundManager.h"
#include "menus/UIManager.h"
#include "platform/base/Time.h"
#include "support/PlayerGame.h"

namespace {

using enum AudioType;

// Two sounds share a source, a third has its own.
struct AudioJobs : testing::Test {
    // Members are initialised from top to bottom: the game must exist before Make builds the
    // controller in it, and the named children before one and two are looked up.
    TestGame game;
    AudioController& audio = *game.Make(R"({
        "AudioController": { "tracks": [
            { "source": "one", "audio": [{ "type": "AMBIENT", "clip": "Music/calm" }, { "type": "SFX_UI", "clip": "SFX/page" }] },
            { "source": "two", "audio": [{ "type": "SFX_ST", "clip": "SFX/page" }] }
        ] },
        "children": [
            { "name": "MasterMusicAudioSource", "AudioSource": {} }, { "name": "MasterSFXAudioSource", "AudioSource": {} },
            { "name": "one", "AudioSource": {} }, { "name": "two", "AudioSource": {} }
        ]
    })")
                                  ->GetComponent<AudioController>();
    AudioSource& one = game.Get<AudioSource>("one");
    AudioSource& two = game.Get<AudioSource>("two");
};

}  // namespace

TEST(AudioController, TurnsVolumesIntoSteps) {
    TestGame game;
    struct Case {
        float volume, effects, music;
    };
    // Neighbouring values mark the borders of the steps: 0.75 still gives -8 for effects and 0.74
    // drops to -13, 0.25 gives -18 and 0.24 is silent at -80. Values outside 0 to 1 end at -80 as
    // well, so 1.3 is not taken for full volume.
    const Case cases[] = {{1, -3, -10},      {0.75f, -8, -15}, {0.74f, -13, -18}, {0.25f, -18, -21},
                          {0.24f, -80, -80}, {1.3f, -80, -80}, {-0.1f, -80, -80}};
    for (const Case& c : cases) {
        G::Sound()->SetSFXVolume(c.volume);
        G::Sound()->SetBGMVolume(c.volume);
        EXPECT_EQ(AudioMixer::Get("MasterAmbSfxVolume"), c.effects) << c.volume;
        EXPECT_EQ(AudioMixer::Get("MasterMusicVolume"), c.music) << c.volume;
    }
}

// Eight types must end up on eight different sources. If two of them shared one, the later would
// replace the earlier and the count would be 7 or less.
TEST(AudioController, HasASoundForEachFindOfASeries) {
    TestGame game;
    for (AudioType type :
         {SFX_HO_ClickSuccess_00, SFX_HO_ClickSuccess_01, SFX_HO_ClickSuccess_02, SFX_HO_ClickSuccess_03,
          SFX_HO_ClickSuccess_04, SFX_HO_ClickSuccess_05, SFX_HO_ClickSuccess_06, HO_SFX_DRN_Wrong_001})
        G::AudioController()->OnAwake(type);
    int playing = 0;
    for (AudioSource* source : G::AudioController()->object->GetComponentsInChildren<AudioSource>())
        playing += source->IsPlaying();
    EXPECT_EQ(playing, 8) << "quick finds ring on together";
}

// The delay of 0.5 s comes first, then a fade of one second: at 0.4 s nothing sounds, at 1.0 s the
// fade is half done and the volume is 0.5. While the time scale is 0 the fade stands still. Fading
// out takes a second too, and the source stops at its end.
TEST_F(AudioJobs, ComeAndGoWithinASecondOfGameTime) {
    audio.OnAwake(AMBIENT, true, 0.5_s);
    game.Run(0.4_s);
    EXPECT_FALSE(one.IsPlaying());
    game.Run(0.6_s);
    EXPECT_NEAR(one.volume, 0.5, 0.05);
    Time::SetScale(0);
    game.Run(2_s);
    EXPECT_NEAR(one.volume, 0.5, 0.05);
    Time::SetScale(1);
    game.Run(1_s);
    EXPECT_EQ(one.volume, 1);

    audio.StopAudio(AMBIENT, true);
    game.Run(0.5_s);
    EXPECT_TRUE(one.IsPlaying());
    game.Run(1_s);
    EXPECT_FALSE(one.IsPlaying());
    EXPECT_EQ(one.volume, 0);
}

// A new sound on the same source ends the fade that runs there, even if it is of the same type.
// SFX_ST plays on source two and leaves the fade on source one running. That case comes last
// because nothing here stops source two, which the cases before it expect to be quiet.
TEST_F(AudioJobs, MakeRoomForTheNextOneOnTheirSource) {
    struct Case {
        AudioType next;
        bool isStopped;
    };
    for (const Case& c : {Case{AMBIENT, true}, Case{SFX_UI, true}, Case{SFX_ST, false}}) {
        audio.OnAwake(AMBIENT, true);
        game.Run(0.3_s);
        audio.OnAwake(c.next);
        // Read after the second call, so a jump made by the call itself does not count, just a
        // fade that still runs afterwards.
        float volume = one.volume;
        game.Run(0.3_s);
        EXPECT_EQ(one.volume == volume, c.isStopped) << EnumName(c.next);
        EXPECT_EQ(two.IsPlaying(), c.next == SFX_ST);
    }
}

// The fixture has no track for this type, so the call must pass without starting either source.
TEST_F(AudioJobs, OfUnknownTypesPlayNothing) {
    audio.OnAwake(SFX_HO_Failed, true);
    game.Run(0.1_s);
    EXPECT_FALSE(one.IsPlaying() || two.IsPlaying());
}

TEST(AudioTrigger, PlaysWithItsObject) {
    struct Case {
        const char* action;
        bool goesOn;
    };
    for (const Case& c : {Case{"OnAwake", false}, Case{"PressedSound", true}}) {
        TestGame game;
        // Format turns the doubled braces into single ones and puts the action in place of {0}.
        SceneObject* object = game.Make(
            Format(R"({{ "AudioTrigger": {{ "thisType": "SFX_HO_ClickSuccess_06", "thisAction": "{0}" }} }})",
                   c.action));
        AudioSource& source = *G::AudioController()->object->Find("find6")->GetComponent<AudioSource>();
        game.Frame();
        EXPECT_TRUE(source.IsPlaying());
        // Looped, so that silence after 1.5 s means that the trigger stopped it and not that the
        // clip ran out.
        source.loop = true;
        object->SetActive(false);
        game.Run(1.5_s);
        EXPECT_EQ(source.IsPlaying(), c.goesOn) << c.action;

        // Both actions start again from silence; otherwise a sound left over from before would
        // look like one started by the return.
        source.Stop();
        object->SetActive(true);
        game.Run(0.1_s);
        EXPECT_EQ(source.IsPlaying(), !c.goesOn) << c.action << ", when it comes back";
    }
}

// The sound changes hands twice, in both orders: first home goes before room comes, then home is
// back before room is destroyed. Neither departure may end a sound that another trigger still
// wants, nor leave it at the volume of a half-done fade, hence the check for 1 after 2 s.
TEST(AudioTrigger, LeavesItsSoundToAnotherPlaceThatSoundsTheSame) {
    TestGame game;
    auto make = [&] { return game.Make(R"({ "AudioTrigger": { "thisType": "AMB_TownHouse" } })"); };
    AudioSource& fire = *G::AudioController()->object->Find("fire")->GetComponent<AudioSource>();
    SceneObject* home = make();
    game.Frame();
    home->SetActive(false);
    SceneObject* room = make();
    game.Run(2_s);
    home->SetActive(true);
    game.Frame();
    room->Destroy();
    game.Run(2_s);
    EXPECT_TRUE(fire.IsPlaying());
    EXPECT_EQ(fire.volume, 1);
}

TEST(AudioTrigger, LetsRoomsSoundWhileOneSearches) {
    PlayerGame game;
    game.StartAtHome();
    // Joins the names of the sources that loop and sound right now; an empty string means that no
    // ambience plays.
    auto ambience = [] {
        std::string names;
        for (AudioSource* source : G::AudioController()->object->GetComponentsInChildren<AudioSource>())
            if (source->loop && source->IsPlaying()) names += source->object->name;
        return names;
    };
    // The second visit catches a sound that starts once and never again. The 5 s at home give the
    // ambience time to fade, as the next round begins by expecting none.
    for (int visit : {1, 2}) {
        EXPECT_EQ(ambience(), "") << "before visit " << visit;
        game.LoadLevel(1);
        game.WaitForLevel();
        game.Run(2_s);
        EXPECT_NE(ambience(), "") << "visit " << visit;
        game.LoadLevel(1);  // the same room once more: it goes on
        game.WaitForLevel();
        game.Run(2_s);
        EXPECT_NE(ambience(), "") << "again, visit " << visit;
        G::UI()->ChangeState(StateMenu::home);
        game.Run(5_s);
    }
}
