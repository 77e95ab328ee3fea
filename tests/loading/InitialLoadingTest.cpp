/*
 * Checks the start of the game, from the first scene over the agreement and the title to home or
 * the prologue, and the panel that appears when something breaks it off. The InitialLoading
 * fixture holds one game, and Appears runs it until something is shown. What is to go wrong, and
 * the error expected from it, is prepared before the scene is loaded, since the start meets it
 * right away.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/GameEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/GameUtil.h"
#include "economy/player/PlayerManager.h"
#include "loading/UILoadingInitial.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/data/Files.h"
#include "platform/data/FolderLock.h"
#include "platform/object/Scenes.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"

namespace {

struct InitialLoading : testing::Test {
    PlayerGame game;

    // False means that the time ran out, so a short limit also tests how quickly something comes.
    bool Appears(const std::string& name, Seconds atMost = 30_s) {
        return game.RunUntil([&] { return game.IsShown(name); }, atMost);
    }
    static std::string Scene() { return Scenes::Active()->Name(); }
};

class BrokenEngine : public PlainEngine {
public:
    // Throws in the middle of the start, when the engines are set up.
    void SetUp() override { throw std::runtime_error("the template of the cat is missing"); }
};

}  // namespace

TEST_F(InitialLoading, LeadsANewPlayerHomeOnceTheAgreementIsAccepted) {
    game.StartAll();
    ASSERT_TRUE(Appears("PrivacyContainer"));
    EXPECT_NE(game.TextOf("PrivacyText").find("\n"), std::string::npos);
    // Twenty seconds without a touch: the start must neither go on without consent nor take the
    // silence for a fault.
    game.Run(20_s);
    EXPECT_FALSE(game.IsShown("TapToContinueCanvas"));
    for (const char* complaint : {"panelError", "textLate"})
        EXPECT_FALSE(game.IsShown(complaint)) << "the player may take time to read";

    game.Tap("AcceptButton");
    ASSERT_TRUE(Appears("TapToContinueCanvas"));
    // Both begin at the opposite end, so they reach 0 and 1 only if the text really fades out and
    // in again.
    float faintest = 1, clearest = 0;
    for (int frame = 0; frame < 120; ++frame) {
        game.Frame();
        float alpha = game.Get<CanvasGroup>("TapToContinueCanvas").alpha;
        faintest = std::min(faintest, alpha);
        clearest = std::max(clearest, alpha);
    }
    // Frames need not fall exactly on the turning points, hence the tolerance.
    EXPECT_NEAR(faintest, 0, 0.051);
    EXPECT_NEAR(clearest, 1, 0.051);
    game.Tap("TapToContinueCanvas");
    EXPECT_TRUE(game.RunUntil([] { return Scene() == "SceneHome"; }));
}

TEST_F(InitialLoading, ShowsThatThereIsMoreOfALongAgreement) {
    game.StartAll();
    ASSERT_TRUE(Appears("PrivacyContainer"));
    for (int lines : {5, 50}) {
        std::string agreement;
        for (int line = 0; line < lines; ++line) agreement += "We know what you read.\n";
        game.Get<Text>("PrivacyText").SetText(agreement);
        // Gives the layout time to follow the new text before the bar is looked at.
        game.Run(0.1_s);
        EXPECT_EQ(game.IsShown("agreement/track/verticalBar"), lines == 50) << lines << " lines";
    }
}

TEST(InitialLoadingOnLongTelephones, ShowsTheWholeAgreement) {
    PlayerGame game(TestGame::Options{.width = 2560, .height = 1080});
    game.StartAll();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("PrivacyContainer"); }));
    game.Run(1_s);
    Rect title = TestGame::PlaceOf(*game.Find("PrivacyContainer/frame/textTitle"));
    // The title is at the upper edge of the frame, so it would be the first to leave a screen that
    // is wide but low.
    EXPECT_GE(title.y, 0);
    EXPECT_LE(title.y + title.height, 1080);
}

TEST_F(InitialLoading, EndsWhenTheAgreementIsRefused) {
    game.StartAll();
    ASSERT_TRUE(Appears("PrivacyContainer"));
    game.Run(0.5_s);
    game.Tap("QuitButton");
    EXPECT_EQ(game.ended, EndKind::Quit);
    // Refusing must not be saved as consent, or the next run would not ask again.
    EXPECT_FALSE(G::Data().UserData->Player.PrivacyAgreementAccepted);
}

TEST(InitialLoadingOfNewPlayers, TellsNobodyOfThemBeforeTheAgreement) {
    for (bool accepts : {false, true}) {
        SCOPED_TRACE(accepts ? "accepts" : "refuses");
        PlayerGame game;
        game.knowsPrologue = false;
        game.StartAll();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("PrivacyContainer"); }));
        game.Run(301_s);  // saves go to the cloud every 300 s
        EXPECT_EQ(TrackedEvents(), "");
        game.Tap(accepts ? "AcceptButton" : "QuitButton");
        std::string events = TrackedEvents();
        // One comparison for both cases: app_open has to come first after consent and must not
        // come first after a refusal.
        EXPECT_EQ(events.starts_with("app_open\n"), accepts) << events;
        if (!accepts) {
            EXPECT_EQ(events, "funnel__02_privacy_policy_rejected\n");
        }
        Application::ReportPause(true);  // which uploads, as quitting does
        Application::ReportPause(false);
        game.Run(1_s);
        // The pause uploads the game of a player who has agreed, exactly once. Whoever refused
        // leaves nothing on the server.
        EXPECT_EQ(game.Uploads().size(), accepts ? 1u : 0u);
    }
}

TEST_F(InitialLoading, LetsAKnownPlayerInImmediately) {
    game.AcceptAgreement();
    game.StartAll();
    // Two seconds instead of the usual 30, as there is nothing to wait for.
    ASSERT_TRUE(Appears("TapToContinueCanvas", 2_s));
    EXPECT_FALSE(game.IsShown("PrivacyContainer"));

    game.Run(1_s);
    game.TapAt({380, 830});  // wherever it is
    EXPECT_TRUE(game.RunUntil([] { return Scene() == "SceneHome"; }, 5_s));
}

TEST_F(InitialLoading, PlaysThePrologueUntilItIsCompleted) {
    for (bool isCompleted : {false, true}) {
        // Hides the fixture's game, so that each case starts with one of its own.
        PlayerGame game;
        game.AcceptAgreement();
        game.knowsPrologue = isCompleted;
        game.StartAll();
        game.Run(3_s);
        // Nobody taps in these 3 s: the prologue begins by itself, while the title waits for the
        // player.
        EXPECT_EQ(Scene(), isCompleted ? "0_SceneInitial" : "SceneDialogue");
    }
}

TEST_F(InitialLoading, ShowsNoStatusBarOverTheTitle) {
    game.knowsPrologue = false;
    game.StartAll();
    ASSERT_TRUE(Appears("AcceptButton"));
    game.Run(1_s);
    game.Tap("AcceptButton");
    int framesSeen = 0;
    // Looks at every frame until the scene changes, because a bar that flashes up for a single one
    // would escape a check at the end.
    for (; Scene() == "0_SceneInitial"; game.Frame())
        framesSeen += game.IsShown("panelStatus/currencyContainerGO");
    EXPECT_EQ(framesSeen, 0);
    EXPECT_TRUE(game.RunUntil([] { return G::StatusBar()->canvasGroup->alpha == 1; })) << "for the story";
}

TEST_F(InitialLoading, ComesThroughOnceTheServerIsBack) {
    // The handler reads this at each request, so changing it later brings the server back in the
    // middle of the start.
    bool isAway = true;
    game.backend.On("ProjectResource", "", [&](const FakeWeb::Request& request) -> FakeWeb::Response {
        if (isAway) return {.body = R"({"ResponseCode": 500, "ResponseDesc": "the cat sleeps on it"})"};
        return game.server.Handle(request);
    });
    game.ExpectError("the disk is full");  // which does not keep the game from opening
    TryRun("a save", [] { throw std::runtime_error("the disk is full"); });
    game.AcceptAgreement();
    game.LoadScene("0_SceneInitial");
    game.Run(20_s);
    // After 20 s without an answer the player still sees the loading panel and no error, so the
    // start keeps asking.
    EXPECT_TRUE(game.IsShown("panelLoadingMV"));
    EXPECT_FALSE(game.IsShown("panelError"));

    isAway = false;
    // Short enough that the next attempt has to follow soon after the server's return.
    EXPECT_TRUE(Appears("TapToContinueCanvas", 4_s));
}

TEST_F(InitialLoading, EndsBesideARunThatCameFirst) {
    // Holds the folder as another run would, until the end of the test.
    FolderLock other(game.folder);
    game.ExpectError("already running");
    game.LoadScene("0_SceneInitial");
    ASSERT_TRUE(Appears("panelError"));
    EXPECT_TRUE(game.TextOf("textError").starts_with("The library is already open."));
    // The game stays open at first so that the message can be read, and quits by itself within the
    // next 7 s.
    EXPECT_FALSE(game.ended);
    game.Run(7_s);
    EXPECT_EQ(game.ended, EndKind::Quit);
}

TEST_F(InitialLoading, DoesNotBeginAnewWhenTheSavedGameCannotBeRead) {
    // Writing a file below this name makes the database's own path a folder, which cannot be
    // opened as a database.
    Files::Write(game.folder / "preferences.db/in-the-way", "");
    game.ExpectError("reading the preferences");
    game.LoadScene("0_SceneInitial");
    ASSERT_TRUE(Appears("panelError"));
    EXPECT_TRUE(game.TextOf("textError").starts_with("Your bookmark cannot be read"));
    game.Run(10_s);
    // The agreement would mean a new player, whose saves could then replace those that were merely
    // unreadable.
    EXPECT_FALSE(game.IsShown("PrivacyContainer"));
    game.Tap("buttonTry");
    EXPECT_EQ(game.ended, EndKind::Restart);
}

// On a full disk, for one, whatever is written at the start fails, and the start goes on.
TEST_F(InitialLoading, TakesNoLongDownloadsForABrokenStart) {
    int count = 0;
    for (const char* name : {"language-en.json", "thud"}) {  // the game waits for one after the other
        LocalCopy copy(name);
        Files::Write(copy.Path(), "the former one");
        // The checksum fits the old content and the time stamp is very early, so each copy is
        // intact but outdated, and the game asks for a newer one.
        copy.SetCRC32(GameUtil::GenCRC32("the former one"));
        copy.SetTimeStamp(1);
        game.backend.On(name, "", [&](const FakeWeb::Request& request) {
            ++count;
            FakeWeb::Response response = game.server.Handle(request);
            // The answers are right but late. One after the other they take 20 s, which must not
            // be mistaken for a start that hangs.
            response.delay = 10_s;
            return response;
        });
    }
    game.ExpectError("the disk is full");
    Action([] { throw std::runtime_error("the disk is full"); })();
    game.AcceptAgreement();
    game.StartAll();
    auto isIn = [&] {
        EXPECT_FALSE(game.IsShown("panelError"));
        // A failed expectation ends the waiting, so the error panel is not reported once for each
        // frame.
        return game.IsShown("TapToContinueCanvas") || HasFailure();
    };
    EXPECT_TRUE(game.RunUntil(isIn, 60_s));
    // Each of the two was asked for once, so the slow answers were not requested again.
    EXPECT_EQ(count, 2);
}

TEST_F(InitialLoading, SaysWhatBrokeOffTheStart) {
    game.ExpectError("the cat is missing");
    BrokenEngine broken;
    // Added before the scene is loaded, so the start runs into the exception by itself.
    G::Engine()->AddSubEngine(broken);
    game.AcceptAgreement();
    game.LoadScene("0_SceneInitial");
    ASSERT_TRUE(Appears("panelError"));
    EXPECT_NE(game.TextOf("textDetails").find("the cat is missing"), std::string::npos);
    game.Tap("buttonTry");
    EXPECT_EQ(game.ended, EndKind::Restart);
}
