/*
 * Drives the chapter map through taps and keys and checks the outcome in the texts, the shown
 * panels and the player's save. Each test starts at home with the first chapter unlocked, prepares
 * the save where it needs to, and then opens the map. The save and the map are linked both ways:
 * cards show what is saved, while taps on them pay cash, open chests or change the current
 * chapter. Time is simulated, so after a tap a test runs the game for a while before it looks at
 * the result.
 */
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/screens/UIPanelMap.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "support/PlayerGame.h"

namespace {

// Somebody at home in chapter 1, whose levels are open.
struct Map : testing::Test {
    static constexpr int First = ChapterManager::ChapterOneID, Second = First + 1;

    Map() {
        game.StartAtHome();
        Save(First).Unlocked = Save(First).HOUnlocked = true;
    }
    // A failed ASSERT_TRUE leaves only this helper, not the test that called it.
    void Open() {
        G::Popup()->ShowMapPanel();
        ASSERT_TRUE(game.Opens("UIPanelMap"));
        game.Run(0.3_s);
    }
    // Returns a reference into the live user data, so writing to it changes what the map reads.
    static ChapterSave& Save(int chapter) { return *G::Data().UserData->GetChapterSave(chapter); }
    static double Money() { return G::Player().Money(); }

    PlayerGame game;
};

}  // namespace

TEST_F(Map, ShowsHowFarEachChapterIs) {
    Save(First).Score = 1234;
    // A rank of 1000 is set and the card is expected to say "n/a", so this value doesn't appear as
    // a number.
    Save(First).Rank = 1000;
    Open();
    EXPECT_EQ(game.TextOf("episodeText"), "EPISODE 1");
    // The number in a card's name counts from 0: card 0 belongs to First and card 1 to Second.
    const std::string first = "Map Chapter 0/", second = "Map Chapter 1/";
    EXPECT_EQ(game.TextOf(first + "chapterNumberText"), "CHAPTER 1") << "the prologue has no card";
    EXPECT_EQ(game.TextOf(first + "scoreText"), "1234");
    EXPECT_EQ(game.TextOf(first + "rankText"), "n/a");
    for (const char* part : {"currentMark", "ladderButton", "replayButton", "PanelCommander", "chestBar"})
        EXPECT_TRUE(game.IsShown(first + part)) << part;
    for (const char* part : {"currentMark", "ladderButton", "replayButton", "collectCashGO"})
        EXPECT_FALSE(game.IsShown(second + part)) << part;
    for (const char* part : {"lockedContainer", "PanelCommanderLocked", "chestBar", "scoreText"})
        EXPECT_TRUE(game.IsShown(second + part)) << part;

    game.Tap(second + "lockedContainer/lock");
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), First) << "chapter 1 comes first";
    Save(First).Completed = true;
    // The map is already open when the save changes, so its cards are brought up to date by hand
    // before the lock is tapped again.
    game.Get<UIPanelMap>("UIPanelMap").UpdateChapters();
    game.Run(1_s);
    game.Tap(second + "lockedContainer/lock");
    game.Run(1_s);
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), Second);
    EXPECT_FALSE(game.IsShown("UIPanelMap"));
}

TEST_F(Map, PaysAChaptersCashOnceAnInterval) {
    Open();
    const std::string cash = "Map Chapter 0/collectCash";
    double before = Money();
    game.Tap(cash + "Button");
    // Five more taps at the button's place must bring nothing: the money rises by 40 once, not by
    // 240.
    for (int i = 0; i < 5; ++i) game.TapAt(*game.Find(cash + "Button"));
    EXPECT_EQ(Money(), before + 40);
    // With 30 seconds gone, an interval of one hour leaves 59 and a half minutes, shown as "00h
    // 59m". At 61 minutes the hour is over and the second 40 makes 80.
    ODateTime::SetWrapTime(TimeSpan(0, 0, 30));
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("timerCollectCashText"), "00h 59m");

    ODateTime::SetWrapTime(TimeSpan(0, 61, 0));
    game.Run(1_s);
    game.Tap(cash + "Button");
    EXPECT_EQ(Money(), before + 80);
}

TEST_F(Map, OpensFinishedChestsOneAfterTheOther) {
    Open();
    // Levels 1 to 6 are completed and level 7 is not, which makes exactly two chests due.
    for (int level = 1; level <= 7; ++level)
        G::Data().UserData->GetLevelMenuChallengeSave(First, level)->ChallengeCompleted = level < 7;
    auto opened = [] {
        return std::ranges::count_if(G::Data().UserData->LevelMenuChallengeSaves,
                                     &LevelMenuChallengeSave::IsChallengeChestRewardGiven);
    };
    // The levels were completed behind an open map, so it is closed and opened again to offer the
    // chests.
    game.Get<UIPanelMap>("UIPanelMap").Hide();
    game.Run(1_s);
    Open();
    for (int chests = 1; chests <= 2; ++chests) {
        ASSERT_TRUE(game.Opens("UIPopupChestRewards"));
        game.Run(4_s);
        // Showing a chest doesn't count as giving it. The save changes only after the claim, so
        // the number lags one behind until the button is tapped.
        EXPECT_EQ(opened(), chests - 1);
        game.Tap("claimButton");
        game.Run(1.5_s);
        EXPECT_EQ(opened(), chests);
    }
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("UIPanelMap"));
    EXPECT_FALSE(game.IsShown("UIPopupChestRewards"));
}

TEST_F(Map, LeadsToTheLadderAndToTheChapter) {
    Open();
    game.Tap("Map Chapter 0/ladderButton");
    game.Run(1_s);
    EXPECT_EQ(G::UI()->currentPanelMenuType, PanelMenuType::miniGame);
    EXPECT_TRUE(G::UI()->menu->isFromMap);
    EXPECT_FALSE(game.IsShown("UIPanelMap"));

    G::UI()->menu->OnGotoPanel(PanelMenuType::main);
    game.Run(1_s);
    Open();
    game.Tap("Map Chapter 0/replayButton");
    EXPECT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    EXPECT_EQ(G::UI()->currentPanelMenuType, PanelMenuType::main);
}

TEST_F(Map, ComesBackOnlyFromTheLadderThatItHasOpened) {
    auto closeLadder = [this] {
        game.Run(1_s);
        game.Key("Escape");
        game.Run(1_s);
    };
    Open();
    game.Tap("Map Chapter 0/ladderButton");
    closeLadder();
    EXPECT_TRUE(game.IsShown("UIPanelMap"));
    game.Tap("Map Chapter 0/ladderButton");
    game.Run(1_s);
    // Leaves the ladder without closing it. The ladder opened next comes from the main page, so
    // Escape must lead there and not to the map that opened the earlier one.
    GoToPage(PanelMenuType::main);  // as from a level's result to the workshop
    game.Run(1_s);
    game.Tap("pageMain/ladderButton");
    closeLadder();
    EXPECT_TRUE(game.IsShown("pageMain"));
    EXPECT_FALSE(game.IsShown("UIPanelMap"));
}

TEST_F(Map, TurnsToOtherEpisodesOnceTheyAreReached) {
    Open();
    EXPECT_FALSE(game.IsShown("UIPanelMap/nextButton"));
    for (Chapter* chapter : G::Episode().CurrentEpisode()->Chapters())
        chapter->Save().Unlocked = chapter->Save().Completed = true;
    game.Get<UIPanelMap>("UIPanelMap").Hide();
    game.Run(1_s);
    G::Chapter().GoToChapter(First + 3);
    Open();
    game.Tap("UIPanelMap/nextButton");
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("episodeText"), "EPISODE 2");
    // Turning the page changes the current chapter as well. Going back makes First + 3 current
    // again, where the player was before, and its card is number 3.
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), 1010201);
    game.Tap("UIPanelMap/prevButton");
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("episodeText"), "EPISODE 1");
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), First + 3);
    EXPECT_TRUE(game.IsShown("Map Chapter 3/currentMark"));
}
