/*
 * Follows the background music that belongs to the selected commander, from the choice of a
 * chapter to the clip on the master music source. Choosing another commander fades the current
 * song out before the next one starts, and a song that ends is followed by the next of its album.
 * The last song of an album is kept in the save and is where the album goes on. The tests also set
 * this music against the jukebox and the sound manager, which play on the same source. Most of
 * them call Start first, because it fills in source and waits for the first song.
 */
#include "audio/BasicMusicPlayer.h"

#include <gtest/gtest.h>

#include "audio/FadeAudioSource.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/MusicTest.h"
#include "support/Wav.h"

namespace {

// These are ids of chapters, not of commanders: Choose looks the chapter up, and the commander
// follows from it.
constexpr int OfFirstCommander = 1010101, OfSecondCommander = 1010103;

struct CommanderMusic : MusicTest {
    // A failed ASSERT leaves just this function, which therefore has to return void; the test that
    // called it goes on.
    void Start(int chapter = OfFirstCommander) {
        game.StartAll();
        source = G::AudioController()->MasterMusicAudioSource;
        Choose(chapter);
        ASSERT_TRUE(game.RunUntil([&] { return source->IsPlaying(); }, 15_s));
    }
    // The chapter must be set first, since GetSelectedCommander is asked right after it and
    // depends on it.
    void Choose(int chapter) {
        G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(chapter));
        G::BasicMusicPlayer().PlayMusicBasedOnCommander(G::CommanderManager().GetSelectedCommander());
    }
    // Adds a row to the database and no sound file, so a name without a clip can be tried as well.
    void AddSong(int id, std::string name, int album) {
        G::GameDB().DB->Musics.push_back(std::make_shared<MusicDB>(
            MusicDB{.Id = id, .Type = MusicType::Full, .MusicName = name, .MusicAlbumId = album}));
    }
    int SavedSong(int album) { return G::Data().UserData->GetMusicAlbumSave(album)->LastMusicId; }
};

}  // namespace

// The song starts near silence and is at full volume after 3.1 s. Another length - 4 s leaves
// about 0.9 s of it, which lies within its closing fade.
TEST_F(CommanderMusic, SwellsAndGoesOnWhenASongHasEnded) {
    Start();
    EXPECT_EQ(Playing(), "first-drops");
    EXPECT_LT(source->volume, 0.1);
    game.Run(3.1_s);
    EXPECT_EQ(source->volume, 1);
    double length = source->Clip()->Length().value;
    game.Run(Seconds(length - 4));
    EXPECT_LT(source->volume, 0.9) << "it ends softly";
    game.Run(8_s);
    EXPECT_EQ(Playing(), "lamp-out");
    EXPECT_EQ(source->volume, 1);

    // At scale 0 the clip still runs to its end, but the step to the next song waits for game
    // time, so silence lasts until the scale is 1 again.
    Time::SetScale(0);  // its last seconds pass while nobody looks
    game.Run(source->Clip()->Length());
    EXPECT_EQ(Playing(), "silence");
    Time::SetScale(1);
    game.Run(4_s);
    EXPECT_EQ(Playing(), "kettle-on");
}

TEST_F(CommanderMusic, FollowsTheCommander) {
    Start();
    game.Run(10_s);
    Choose(OfFirstCommander);
    game.Run(1_s);
    EXPECT_EQ(source->volume, 1) << "the same one changes nothing";

    G::Chapter().SetCurrentChapter(nullptr);
    G::BasicMusicPlayer().PlayMusicBasedOnCommander(G::CommanderManager().GetSelectedCommander());
    game.Run(4_s);
    EXPECT_EQ(Playing(), "first-drops") << "without a commander it goes on";

    // After 2.5 s the old song is still there, nearly faded out; 4 s later the new one has come
    // and swelled to 1. Each album remembers its own song: 11 in the first, 31 in the second.
    Choose(OfSecondCommander);
    game.Run(2.5_s);
    EXPECT_EQ(Playing(), "first-drops");
    EXPECT_LT(source->volume, 0.3);
    game.Run(4_s);
    EXPECT_EQ(Playing(), "winding-up");
    EXPECT_EQ(source->volume, 1);
    EXPECT_EQ(SavedSong(1), 11);
    EXPECT_EQ(SavedSong(2), 31);
}

TEST_F(CommanderMusic, GoesThroughTheAlbumFromTheSavedSong) {
    Start();
    AddSong(99, "winding-up", 1);
    // The commander stays the same, yet the saved song is no longer the one that plays, so
    // choosing him again switches to it. Row 99 was added at the end of its album, which is why
    // the first song, 11, follows.
    G::Data().UserData->GetMusicAlbumSave(1)->LastMusicId = 99;
    Choose(OfFirstCommander);
    game.Run(10_s);
    EXPECT_EQ(Playing(), "winding-up");
    game.Run(source->Clip()->Length());
    EXPECT_EQ(Playing(), "first-drops");
    EXPECT_EQ(SavedSong(1), 11);

    G::Data().UserData->GetMusicAlbumSave(2)->LastMusicId = 32;  // a sample, heard in the jukebox
    Choose(OfSecondCommander);
    game.Run(5_s);
    EXPECT_EQ(Playing(), "spare-spring-sample");
    // The saved sample is played as it stands, but what follows it is a full song.
    game.Run(source->Clip()->Length() + 2_s);
    EXPECT_EQ(Playing(), "winding-up");
}

TEST_F(CommanderMusic, PlaysWhatIsWantedWhenTheFormerSongHasFaded) {
    Start();
    game.Run(10_s);
    Choose(OfSecondCommander);
    game.Run(1_s);
    // The wish changes back 1 s into the fade. What counts is the commander wanted when the fade
    // ends, so the second one's song must not turn up, neither at 4 s nor at 8 s.
    Choose(OfFirstCommander);
    game.Run(3_s);
    EXPECT_EQ(Playing(), "first-drops");
    game.Run(4_s);
    EXPECT_EQ(Playing(), "first-drops");
    EXPECT_EQ(source->volume, 1);
}

TEST_F(CommanderMusic, IsSilentInPlaceOfAMissingSong) {
    Start();
    game.Run(10_s);
    std::erase_if(G::GameDB().DB->Musics, [](auto& song) { return song->MusicAlbumId == 2; });
    Choose(OfSecondCommander);
    game.Run(10_s);
    EXPECT_EQ(Playing(), "silence") << "an album without songs";

    AddSong(50, "unwritten", 2);
    AddSong(51, "winding-up", 2);
    // Announced before Choose because the errors come up while the song is being loaded. The
    // unwritten song leaves a short silence, then the album moves on to the next row instead of
    // stopping there.
    game.ExpectError("not found in ProjectResources");
    game.ExpectError("No clip set");
    Choose(OfSecondCommander);
    game.Run(2_s);
    EXPECT_EQ(Playing(), "silence");
    game.Run(5_s);
    EXPECT_EQ(Playing(), "winding-up");
}

// The clip of 8 s is paused after 4 s and left for 20 s, far longer than the rest of it would
// take. The commander's music must wait for a real stop, and then goes on with the song after the
// one that was interrupted.
TEST_F(CommanderMusic, GivesWayToOtherMusicAndReturns) {
    Start();
    game.Run(10_s);
    G::Sound()->PlayBGM(MakeClip("fanfare", 8));
    game.Run(4_s);
    EXPECT_EQ(Playing(), "fanfare");
    G::Sound()->PauseBGM();
    game.Run(20_s);
    EXPECT_EQ(source->Clip()->name, "fanfare") << "a pause is no end";
    G::Sound()->StopBGM();
    game.Run(1_s);
    EXPECT_EQ(Playing(), "lamp-out");
}

TEST_F(CommanderMusic, LeavesTheJukeboxAloneWhenItsSongComesLate) {
    // The usual server still answers; its response is just held back for 20 s of game time.
    game.backend.On("winding-up-sample", "", [this](const FakeWeb::Request& request) {
        FakeWeb::Response response = game.server.Handle(request);
        response.delay = 20_s;
        return response;
    });
    Start();
    game.Run(10_s);
    G::Data().UserData->GetMusicAlbumSave(2)->LastMusicId = 30;
    Choose(OfSecondCommander);
    game.Run(1_s);
    // The jukebox takes the source while the commander's song is being awaited. The 30 s that
    // follow outlast the delay, so the late song has had its chance to replace lamp-out or to
    // change its volume.
    G::Music().Play(13);
    game.Run(30_s);
    EXPECT_EQ(Playing(), "lamp-out");
    EXPECT_EQ(source->volume, 1);
}

// After 1 of 3 s the volume is 1 - 1/3, about 0.67. The fade belongs to the clip it began with:
// once another is set it must give up, or the 2 s left of it would pull the new clip down to 0.
TEST(FadeAudioSource, LeavesTheNextClipAlone) {
    TestGame game;
    auto* source = SceneObject::Create("music")->AddComponent<AudioSource>();
    source->SetClip(MakeClip("walk", 5));
    source->StartRoutine(FadeAudioSource::StartFade(source, 3_s, 0));
    game.Run(1_s);
    EXPECT_NEAR(source->volume, 0.67, 0.02);
    source->SetClip(MakeClip("run", 5));
    source->volume = 1;
    game.Run(3_s);
    EXPECT_EQ(source->volume, 1);
}
