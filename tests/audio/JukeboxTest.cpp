/*
 * Drives the jukebox as a player does, by tapping its panel, and reads the result from the music
 * manager and the master music source. A request to play goes to the manager, which fetches the
 * track and puts it on the source; the commander's background music uses the same source whenever
 * the jukebox leaves it free. One album is free, the other offers samples until it is bought and
 * full tracks afterwards. Much of the care goes into what happens between a request and the
 * arrival of its track: newer choices, a stop, failed downloads and slow answers.
 */
#include <gtest/gtest.h>

#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "platform/ui/Slider.h"
#include "saves/DataManager.h"
#include "support/ExpectLostNetwork.h"
#include "support/MusicTest.h"

namespace {

constexpr int DearAlbum = 2;

// The jukebox of a player at home, opened from the status bar.
struct Jukebox : MusicTest {
    // Null until the game has started in the constructor, as the manager is taken from the running
    // game.
    MusicManager* music = nullptr;

    // The flag has to be set before StartAtHome reads the player's state. The 100 in the purse
    // covers the album's price of 10, so tests about buying expect 90 afterwards.
    explicit Jukebox(bool knowsPrologue = true) {
        game.knowsPrologue = knowsPrologue;
        game.StartAtHome();
        G::Player().Save().VivUziv = 100;
        music = &G::Music();
        source = G::AudioController()->MasterMusicAudioSource;
    }
    void Open() {
        game.Tap("extraButton");
        game.Tap("musicPlayerButton");
        game.Run(2_s);
    }
    void Close() {
        game.Tap("panelMusic/buttonClose");
        game.Run(1_s);
    }
    // Ends with the tap on OK and does not wait for the download, so callers can go on to look for
    // success, failure or a lack of money.
    void BuyDearAlbum() {
        game.Tap("album-quartet/price/buttonBuy");
        game.Run(1_s);
        game.Tap("UIPopupConfirmation/buttonOK");
    }
    // It may have to wait for the background music, which fetches the same tracks.
    bool SaysThatItFailed() {
        // The same popup asks whether to buy, so its being open proves nothing; the text tells the
        // failure apart from that question.
        auto saysSo = [this] {
            return game.IsShown("UIPopupConfirmation/buttonCancel") &&
                   game.TextOf("UIPopupConfirmation/textDescription") == "Download Failed";
        };
        bool isSaid = game.RunUntil(saysSo);
        game.Run(1_s);  // until it has opened
        return isSaid;
    }
};

// TEST_F creates its fixture without arguments, so a type of its own is the way to pass false.
struct JukeboxBeforeTheFirstChapter : Jukebox {
    JukeboxBeforeTheFirstChapter() : Jukebox(false) {}
};

}  // namespace

TEST_F(Jukebox, PlaysAFreeAlbumAsItsButtonsSay) {
    EXPECT_TRUE(G::Music().IsReady);
    game.Run(10_s);
    // Background music may sound at home, but it does not count as the jukebox playing.
    EXPECT_EQ(music->State, MusicManagerState::Idle) << "it plays nothing by itself";
    Open();
    EXPECT_EQ(Playing(), "first-drops");
    game.Tap("nextButton");
    game.Run(2_s);
    EXPECT_EQ(Playing(), "lamp-out") << "and not the one behind it";
    game.Tap("playPauseButton");
    game.Run(2_s);
    EXPECT_EQ(Playing(), "silence");
    game.Tap("playPauseButton");
    game.Run(1_s);
    EXPECT_EQ(Playing(), "lamp-out");
    game.Tap("previousButton");
    game.Run(2_s);
    EXPECT_EQ(Playing(), "first-drops");
}

// Here the manager is not ready yet, and still the button has to pause the track and bring the
// same one back.
TEST_F(JukeboxBeforeTheFirstChapter, GoesOnAfterAPause) {
    ASSERT_FALSE(music->IsReady);
    Open();
    game.Tap("playPauseButton");
    game.Run(1_s);
    ASSERT_EQ(Playing(), "silence");
    game.Tap("playPauseButton");
    game.Run(1_s);
    EXPECT_EQ(Playing(), "first-drops");
}

TEST_F(Jukebox, KnowsItsTracksWhateverTheCaseOfTheirNames) {
    // The row now differs from the clip's name first-drops in its capitals. The pause icon shows
    // that the panel still takes the sounding clip for its own, and Stop has to recognise it too.
    FindRow(G::GameDB().DB->Musics, &MusicDB::Id, 11)->MusicName = "First-Drops";
    Open();
    EXPECT_TRUE(game.IsShown("pauseIcon"));
    music->Stop();
    EXPECT_EQ(Playing(), "silence");
}

TEST_F(Jukebox, ShowsSixAlbumsAtATime) {
    // Five more albums, ids 3 to 7, so that there is a card 6 which does not fit beside cards 0 to
    // 5.
    for (int id = 3; id <= 7; ++id) {
        auto row = std::make_shared<MusicAlbumDB>(*G::GameDB().DB->MusicAlbums.front());
        row->Id = id;
        music->Albums.AddNode(std::make_shared<MusicAlbum>(row));
    }
    Open();
    // Compares left and right edges alone, with a tolerance of 1 for rounding.
    auto isInView = [this](int card) {
        Rect view = game.PlaceOf(*game.Find("scrollRt"));
        Rect place = game.PlaceOf(*game.Find("scrollRt/content")->Child(card));
        return place.x > view.x - 1 && place.x + place.width < view.x + view.width + 1;
    };
    EXPECT_TRUE(isInView(0) && isInView(5));
    // One tap moves the row by one card: 0 leaves on the left and 6 comes in, so 1 to 6 are in
    // view.
    game.Tap("rightButton");
    game.Run(1_s);
    EXPECT_TRUE(isInView(1) && isInView(6));
}

TEST_F(Jukebox, SellsWhatItOffersSamplesOf) {
    Open();
    game.Tap("album-quartet/buttonSelect");
    game.Run(2_s);
    EXPECT_EQ(Playing(), "winding-up-sample");
    game.Tap("nextButton");
    game.Run(2_s);
    EXPECT_EQ(Playing(), "spare-spring-sample");

    EXPECT_EQ(game.TextOf("album-quartet/buyPrice"), "10");
    BuyDearAlbum();
    // Buying switches from the samples to the full tracks without another tap: 100 - 10 leaves 90,
    // and the counter starts at the first of two full tracks.
    game.Run(5_s);
    EXPECT_EQ(G::Player().VivUziv(), 90);
    EXPECT_EQ(Playing(), "winding-up");
    for (const char* part : {"buttonBuy", "buyPrice", "currencyIcon"})
        EXPECT_FALSE(game.IsShown("album-quartet/price/" + std::string(part))) << part;
    EXPECT_EQ(game.TextOf("trackNumber"), "1/2");
    EXPECT_TRUE(G::Data().UserData->GetMusicAlbumSave(DearAlbum)->Bought) << "at the next start, too";

    // A second purchase is refused because the album is owned. It must not end in the popup about
    // missing money, which would tell the player something untrue.
    EXPECT_FALSE(music->Buy(*music->GetMusicAlbum(DearAlbum), false));
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupNotEnoughCurrency")) << "it was bought already, that is all";
}

TEST_F(Jukebox, OffersToFetchAgainWhatWasBought) {
    bool isFound = false;
    // Reads isFound at each request, so flipping it later turns the 404 into the usual answer
    // without registering anything new.
    auto respond = [&](const FakeWeb::Request& request) {
        return isFound ? game.server.Handle(request) : FakeWeb::Response{.status = 404};
    };
    game.backend.On("winding-up", "", respond);
    Open();
    BuyDearAlbum();
    ASSERT_TRUE(SaysThatItFailed());
    isFound = true;
    ExpectLostNetwork(game);
    // OK on this popup fetches the track again; the album has been paid for and is not sold a
    // second time.
    game.Tap("UIPopupConfirmation/buttonOK");
    EXPECT_TRUE(game.RunUntil([this] { return Playing() == "winding-up"; }));
}

TEST_F(Jukebox, LetsPlayersDoWithoutWhatCannotBeFetched) {
    game.backend.On("winding-up", "", {.error = WebError::Connection});
    Open();
    BuyDearAlbum();
    ASSERT_TRUE(SaysThatItFailed());
    game.Tap("UIPopupConfirmation/buttonCancel");
    // Long enough to show that Cancel is final and that the popup does not come back by itself.
    game.Run(10_s);
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
    ExpectLostNetwork(game);
}

TEST_F(Jukebox, PlaysTracksThatNobodyHasMeasured) {
    Open();
    music->Buy(*music->GetMusicAlbum(DearAlbum), true);  // a gift
    // The gift was made past the panel, so the album still has to be selected. A play time above 3
    // s then shows that the track really runs on.
    game.Tap("album-quartet/buttonSelect");
    game.Run(7_s);
    EXPECT_EQ(Playing(), "winding-up");
    EXPECT_GT(source->PlayTime().value, 3);
}

TEST_F(Jukebox, SellsNothingOnCredit) {
    // One less than the price of 10. The refusal must leave both the album and the purse as they
    // were.
    G::Player().Save().VivUziv = 9;
    Open();
    BuyDearAlbum();
    EXPECT_TRUE(game.Opens("UIPopupNotEnoughCurrency"));
    EXPECT_FALSE(music->GetMusicAlbum(DearAlbum)->Bought());
    EXPECT_EQ(G::Player().VivUziv(), 9);
}

// Whoever plays owns the source. A jukebox track goes on after the panel is closed; a paused one
// keeps the source silent as long as the panel is open, and closing it hands the source back to
// the commander's music, with the manager idle.
TEST_F(Jukebox, LeavesTheCommandersMusicAloneUnlessItPlays) {
    Open();
    game.Tap("nextButton");
    game.Run(1_s);
    Close();
    game.Run(15_s);
    EXPECT_EQ(Playing(), "lamp-out") << "it plays on";

    Open();
    game.Tap("playPauseButton");
    game.Run(15_s);
    EXPECT_EQ(Playing(), "silence") << "somebody is looking for a track";
    Close();
    game.Run(5_s);
    EXPECT_NE(Playing(), "silence");
    EXPECT_EQ(music->State, MusicManagerState::Idle);
    EXPECT_EQ(source->volume, 1);
    G::Sound()->SetBGMVolume(0.5f);
    EXPECT_EQ(source->volume, 1) << "its fades own the source";
}

TEST_F(Jukebox, GoesFromTrackToTrackAndFromAlbumToAlbum) {
    Open();
    for (const char* next : {"lamp-out", "kettle-on"}) {
        // Open has already let 2 s pass, so running a whole length ends shortly after the change
        // to the next track.
        game.Run(source->Clip()->Length());
        EXPECT_EQ(Playing(), next) << "moved on by the open player";
    }
    Close();
    G::Sound()->Seek(float(source->Clip()->Length().value) - 1);
    // Drops all listeners, the panel's among them, so the manager has to move on by itself.
    // kettle-on is the last track of its album, hence the jump to the first sample of the next
    // one.
    music->OnPlaying.Clear();  // as before it was ever opened
    game.Run(3_s);
    EXPECT_EQ(Playing(), "winding-up-sample");
    EXPECT_EQ(music->CurrentAlbum()->ID(), DearAlbum);
}

TEST_F(Jukebox, SeeksWhereTheSliderWasLetGo) {
    Open();
    SceneObject& slider = *SceneObject::FindActive("musicSlider");
    // A tap lands in the middle of the slider, which stands for half the length of the track.
    game.TapAt(slider);
    game.Run(0.5_s);
    double length = source->Clip()->Length().value;
    EXPECT_NEAR(source->PlayTime().value, length / 2, 2);

    game.PressAt(game.MiddleOf(slider));
    // The panel closes before the finger is lifted, so the drag never ends in the usual way. When
    // the panel opens again the slider must follow the music and not stay where it was held. Its
    // value runs from 0 to 1, hence the product with the length.
    game.Key("Escape");  // with the finger still there
    game.Run(1_s);
    game.Release();
    Open();
    EXPECT_NEAR(game.Get<Slider>("musicSlider").Value() * length, source->PlayTime().value, 1);
}

TEST_F(Jukebox, PlaysWhatWasChosenLast) {
    Open();
    struct Case {
        std::vector<int> chosen;
        const char* plays;
    };
    for (const Case& c :
         {Case{{11, 13}, "lamp-out"}, {{13, 11, 13, 11}, "first-drops"}, {{13, 13}, "lamp-out"}}) {
        // No frame passes between these calls, so a request meets others still on their way. The
        // last id wins, 11 for first-drops and 13 for lamp-out, also when the same one is chosen
        // twice; the source and PlayingMusic have to agree on it.
        for (int id : c.chosen) music->Play(id);
        game.Run(2_s);
        EXPECT_EQ(Playing(), c.plays);
        EXPECT_EQ(music->PlayingMusic->MusicName(), c.plays);
    }
    music->Play(11);
    // Stop must also cancel a request whose track has not arrived, or it would start to play after
    // the stop.
    music->Stop();  // while it is on its way
    game.Run(0.5_s);
    EXPECT_EQ(music->State, MusicManagerState::Idle);
    EXPECT_FALSE(music->PlayingMusic);
}

TEST_F(Jukebox, HoldsWhatTheSaveSaysOfAlbums) {
    for (bool isBought : {false, true}) {
        G::Data().UserData->GetMusicAlbumSave(DearAlbum)->Bought = isBought;
        // Albums take over the purchase when the manager is built, so it is built anew for both
        // states. The album is looked up after that, since the earlier objects may be gone.
        Rebuild(G::Music());
        MusicAlbum& album = *music->GetMusicAlbum(DearAlbum);
        EXPECT_EQ(album.Head()->Type(), isBought ? MusicType::Full : MusicType::Sample);
    }
}

namespace {

// One track plays, and the next one needs long to come.
struct LateTrack : MusicTest {
    // Track 11 plays for 1 s, then 30 is asked for and its answer takes 40 s. The old track stops
    // at the request, not at the arrival, so the source is quiet when a test begins. A constructor
    // cannot use ASSERT, hence EXPECT.
    LateTrack() {
        auto answerLate = [this](const FakeWeb::Request& request) {
            FakeWeb::Response response = game.server.Handle(request);
            response.delay = 40_s;
            return response;
        };
        game.backend.On("winding-up-sample", "", answerLate);
        game.StartAtHome();
        source = G::AudioController()->MasterMusicAudioSource;
        G::Music().Play(11);
        game.Run(1_s);
        G::Music().Play(30);
        game.Run(1_s);
        EXPECT_FALSE(source->IsPlaying());
    }
};

}  // namespace

// About 10 s after the request the commander's music has filled the gap. The next 40 s go past the
// arrival of the track, which then takes the source back because the player still wants it.
TEST_F(LateTrack, LeavesTheSourceToOthersUntilItComes) {
    game.Run(9_s);
    ASSERT_TRUE(source->IsPlaying());
    EXPECT_EQ(source->Clip()->name, "lamp-out") << "the commander's next song";
    game.Run(40_s);
    EXPECT_EQ(source->Clip()->name, "winding-up-sample");
    EXPECT_TRUE(G::Music().PlayingMusic);
}

TEST_F(LateTrack, SetsNothingBackThatWasChosenMeanwhile) {
    G::Music().Play(11);
    // The late answer falls into these 45 s. A play time above 42 s proves that it neither
    // replaced the newer choice nor made it start over.
    game.Run(45_s);
    EXPECT_EQ(source->Clip()->name, "first-drops");
    EXPECT_GT(source->PlayTime().value, 42);
}
