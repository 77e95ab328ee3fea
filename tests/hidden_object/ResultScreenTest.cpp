/*
 * Wins levels in a running game and checks the panel that follows: what is granted and saved, what
 * it shows and where its buttons lead. The fixture puts the player at home in the first chapter;
 * Play starts a level, and Win also ends it with a known amount of cash and returns when the home
 * button is there. Tests that look at the steps in between press success themselves and wait for
 * less. Levels, saves and managers are reached through G, so what one round of a loop leaves
 * behind is there in the next, unless the game is replaced.
 */
#include <cmath>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/UIPanelGlobalRewards.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/object/Scenes.h"
#include "platform/services/LocalAds.h"
#include "platform/services/Services.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

// The real game, just after a level was won.
struct ResultScreen : testing::Test {
    // Optional so that a test can put another game in its place: emplace destroys the old one
    // before it builds the new one. Begin has to be called again afterwards.
    std::optional<PlayerGame> run{std::in_place};
    // Refers to the storage inside run, so it serves for a replacement too. It must be declared
    // after run, from which it is initialised.
    PlayerGame& game = *run;

    ResultScreen() { Begin(); }
    // Kept apart from the constructor because tests call it again for a game that has just
    // replaced the first one.
    void Begin() {
        game.StartAtHome();
        Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
        G::Chapter().SetCurrentChapter(chapter);
        chapter->Save().HOUnlocked = true;
        G::Tutorial().GetTutorial(TutorialType::TutorialHO_4)->SetCompleted(true);  // knows the workshop
    }

    // Returns with the level running, so that a test can then set its cash or time and end it. The
    // start button can only be tapped once the level is there, hence the wait before it.
    void Play(int level) {
        game.LoadLevel(level);
        game.WaitForLevel();
        game.Tap("StartButton");
        game.Run(2_s);
    }
    // The cash is set right before success is pressed, so the outcome starts from a known amount.
    // The home button marks the end of the telling. A failed ASSERT leaves only this method; the
    // calling test goes on.
    void Win(int level, float cash = 40) {
        Play(level);
        G::GameHiddenObject()->cash = cash;
        G::GameHiddenObject()->UI_ButtonSuccessPressed();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
        game.Run(1_s);
    }
    static std::string ShownScore() { return G::Popup()->floatingMainMenu->HOResult->scoreText->GetText(); }
    // Gives the save itself and no copy, so tests also write through it to prepare a level.
    LevelMenuChallengeSave& Save(int level) const {
        return *G::Data().UserData->GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, level);
    }
};

}  // namespace

// From 2/6 on each sixth is a star of its own: 5.5/6 gives star 5 and half of the way to the next.
// 1/6 gives star 1 with 0.5, as it lies midway between 0 and the bound at 2/6.
TEST(LevelOutcome, ReachesTheHigherStarOnABound) {
    struct Case {
        float rating;
        int star;
        float part;
    };
    // A rating that is not a number has to count as no star. The first entry must keep its type
    // name, since the type of the list is deduced from it and not from the bare braces.
    for (const Case& c : {Case{NAN, 0, 0},
                          {0, 0, 0},
                          {1 / 6.f, 1, 0.5f},
                          {2 / 6.f, 2, 0},
                          {3 / 6.f, 3, 0},
                          {8 / 12.f, 4, 0},
                          {5.5f / 6, 5, 0.5f},
                          {1, 6, 0}}) {
        auto [star, part] = LevelOutcome::StepOf(c.rating);
        EXPECT_EQ(star, c.star) << c.rating;
        EXPECT_NEAR(part, c.part, 1e-5) << c.rating;
    }
}

// Money and save have to be right when the call returns, before a single frame has run. The panel
// only tells of it afterwards.
TEST_F(ResultScreen, TellsLaterWhatWasGivenAtOnce) {
    Play(1);
    double money = G::Player().Money();
    GameHiddenObject& level = *G::GameHiddenObject();
    level.cash = 40;
    level.UI_ButtonSuccessPressed();
    // At least, not exactly: a first pass brings a reward on top of the cash.
    EXPECT_GE(G::Player().Money(), money + 40) << "should the game end now";
    EXPECT_TRUE(Save(1).ChallengeCompleted);
    EXPECT_EQ(Save(1).NumPlayed, 1);

    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult"); }));
    // Half of the limit allows for the time that Play has used. With a limit of 120 seconds the
    // score must be 300 or more.
    EXPECT_GE(Save(1).Score, level.challenge->TimeLimitSeconds / 2 * 5) << "each second left brings points";
    game.Run(0.6_s);
    EXPECT_FALSE(level.object->IsActive()) << "nothing of it shines through or is tapped";
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
    // Gives the shown money time to catch up with what the player already owns.
    game.Run(3_s);
    EXPECT_EQ(game.TextOf("cashButton/label"), FormatNumber(G::Player().Money(), "n0"));
}

// The chest must not open while cash and score are still counting. Both are noted when it opens
// and must be the same three seconds later.
TEST_F(ResultScreen, IsToldBeforeTheChestOpens) {
    Play(3);
    G::GameHiddenObject()->cash = 40;
    G::GameHiddenObject()->UI_ButtonSuccessPressed();
    ASSERT_TRUE(game.Opens("UIPopupChestRewards"));
    std::string cash = game.TextOf("cashRewardText"), score = ShownScore();
    game.Run(3_s);
    EXPECT_EQ(game.TextOf("cashRewardText"), cash);
    EXPECT_EQ(ShownScore(), score);
    EXPECT_TRUE(game.IsShown("UIPopupChestRewards"));
}

// The gift arrives between the win and the end of the telling, when the tutorial is due as well.
// Claiming it must work, and the tutorial must still be the current one afterwards.
TEST_F(ResultScreen, LetsAGiftBeTakenBeforeItsTutorial) {
    GlobalReward gift(G::GameDB().DB->GlobalRewards[0]);
    Play(1);
    // Only switched on once the level runs, so that no tutorial gets in the way of Play.
    G::Tutorial().isTutorialEnabled(true);
    G::GameHiddenObject()->UI_ButtonSuccessPressed();
    G::Popup()->floatingMainMenu->panelGlobalReward->AddReward({&gift});
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
    game.Run(2_s);
    game.Tap("panelGlobalReward/buttonClaim");
    game.Run(2_s);
    EXPECT_TRUE(gift.Rewarded());
    EXPECT_EQ(G::Tutorial().currentTutorial->Name(), "Tutorial_HOResult_NextLevel");
}

// Counting down must take a fixed real time, whatever the frame rate. With 100 seconds left the
// limit is 100 * 0.01 + 0.2 = 1.2 seconds; one second per frame would take 5 at frames of 0.05.
TEST_F(ResultScreen, CountsTheTimeThatIsLeftAsFastOnASlowTelephone) {
    Play(1);
    GameHiddenObject& level = *G::GameHiddenObject();
    // Both are taken before success is pressed, because the remaining time is counted down after
    // it. The loop gives up after 20 seconds, so a timer that stands still cannot hang the test.
    double longest = level.timeRemaining * 0.01 + 0.2, begun = Time::RealNow();
    level.UI_ButtonSuccessPressed();
    while (level.textTimer->GetText() != "00:00" && Time::RealNow() < begun + 20) game.Frame(0.05);
    EXPECT_LT(Time::RealNow() - begun, longest);
}

// Takes a snapshot at four moments around the win and goes on from each as a new start. Every one
// must end with the level passed, played once and paid once.
TEST_F(ResultScreen, LosesNothingWheneverTheGameIsKilled) {
    double money = G::Player().Money();
    Play(1);
    GameHiddenObject& level = *G::GameHiddenObject();
    std::vector<std::pair<KilledGame, double>> killed;
    // Cash and snapshot are kept together, since the expected money depends on the moment. The
    // lambda works on the first game's level, so it is of no use once run has been replaced.
    auto kill = [&](double cash) {
        level.cash = float(cash);
        G::Data().Save();
        killed.emplace_back(KilledGame(), cash);
    };
    // Fulfils the level's condition in one call, so that the finish button shows while the level
    // still runs.
    level.conditionChecker->AddObjectsSelected(level._numberObjectSelected);
    game.Run(0.1_s);
    ASSERT_TRUE(game.IsShown("FinishButton"));
    kill(40);
    // More cash while the button is waiting: the later amount must be the one that counts.
    kill(50);
    game.Tap("FinishButton");
    kill(50);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult"); }));
    kill(50);

    for (const auto& [moment, cash] : killed) {
        // The index of the moment, from the distance to the first element. This needs the loop
        // variable to be a reference into the vector.
        SCOPED_TRACE(&moment - &killed[0].first);
        moment.Replace(run);
        Begin();
        EXPECT_TRUE(Save(1).ChallengeCompleted);
        EXPECT_EQ(Save(1).NumPlayed, 1);
        // For the moments with 50 this is money + 70. Winning again with 30 makes it money + 100,
        // as the 20 for passing are not given a second time.
        EXPECT_EQ(G::Player().Money(), money + cash + 20) << "with the reward for passing it";
        Win(1, 30);
        EXPECT_EQ(G::Player().Money(), money + cash + 20 + 30) << "which comes once";
    }
}

// Home, ladder and back key leave at once, while replay and continue go through the chapter's
// popup, which must already have the right level selected. Each round wins level 1 again, so
// continue means level 2.
TEST_F(ResultScreen, LeadsOn) {
    struct Case {
        const char* pressed;  // none: the back key
        bool isHome;          // else the chapter's popup opens over it
        int level = 0;        // that starts there
    };
    for (const Case& c : {Case{"homeButton", true},
                          {"", true},
                          {"ladderButton", true},
                          {"replayButton", false, 1},
                          {"continueButton", false, 2}}) {
        SCOPED_TRACE(c.pressed);
        Win(1);
        *c.pressed ? game.Tap(std::string("HOResult/") + c.pressed) : game.Key("Escape");
        if (!c.isHome) {
            ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
            game.Run(1_s);
            game.Tap("_UIPopupMiniGame/playButton");
            game.WaitForLevel();
            EXPECT_EQ(G::CoreEngineLoader()->currentChallengeSave->Level, c.level);
            EXPECT_FALSE(game.IsShown("HOResult"));
            // Ends the level just started, so that both kinds of way meet in the same checks
            // below.
            G::CoreEngineLoader()->UnloadGameEngine();
        }
        game.Run(4_s);
        EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
        EXPECT_FALSE(game.IsShown("HOResult"));
        EXPECT_TRUE(game.IsShown("mainMenuRT"));
        game.ClosePopups();
    }
}

// Home, close and back key return to the page the level was started from, while the ladder button
// goes to the ladder from either page. So main with homeButton shows no ladder, main with
// ladderButton does, and miniGame does with all four.
TEST_F(ResultScreen, LeadsBackToThePageThatWasLeft) {
    for (PanelMenuType page : {PanelMenuType::main, PanelMenuType::miniGame})
        for (const char* way : {"homeButton", "closeButton", "ladderButton", ""}) {
            SCOPED_TRACE(way);
            GoToPage(page);
            game.Run(2_s);
            game.ClosePopups();
            Win(1);
            *way ? game.Tap(std::string("HOResult/") + way) : game.Key("Escape");
            game.Run(4_s);
            bool isLadder = page == PanelMenuType::miniGame || way == std::string("ladderButton");
            EXPECT_EQ(game.IsShown("ButtonMiniGameContainer"), isLadder);
            game.ClosePopups();
        }
}

// The chapter is unlocked first so that its story can be played. Two seconds after loading has
// begun the target must still be the story: leaving the result must not send the player elsewhere.
TEST_F(ResultScreen, LeadsToTheStoryThroughTheChaptersPopup) {
    G::Chapter().ForceUnlock(G::Chapter().CurrentChapter());
    Win(1);
    game.Tap("HOResult/replayButton");
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Run(1_s);
    game.Tap("StoryButton");
    game.Tap("_UIPopupStory/playButton");
    ASSERT_TRUE(game.RunUntil([] { return G::UI()->currentStateMenu == StateMenu::loadDialogue; }));
    game.Run(2_s);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::loadDialogue);
    EXPECT_FALSE(G::CoreEngineLoader()->loaderSceneActive);
    EXPECT_FALSE(game.IsShown("HOResult"));
}

// The workshop is reached by its button, or by itself when an upgrade has finished. Closing it
// leads to the main page, although the level was started from the ladder.
TEST_F(ResultScreen, LeadsToTheWorkshopAndThenHome) {
    for (bool hasFinished : {false, true}) {
        GoToPage(PanelMenuType::miniGame);
        game.Run(2_s);
        Win(1);
        if (hasFinished) {
            // Bought after the win and finished by moving the clock on a day. Nothing is tapped in
            // this round; the workshop has to open on its own.
            Ability& capacity = *G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity");
            ASSERT_EQ(capacity.BuyUpgrade(), PurchaseState::success);
            DeviceClock::Advance(TimeSpan::FromDays(1));
        } else
            game.Tap("HOResult/techUpgradeButton");
        ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
        game.Run(2_s);
        EXPECT_FALSE(game.IsShown("HOResult"));
        if (hasFinished) game.Tap("collectTechUpgrades");
        game.Run(1_s);
        game.Tap("UIPanelTechUpgrade/buttonClose");
        game.Run(2_s);
        EXPECT_FALSE(game.IsShown("ButtonMiniGameContainer"));
        EXPECT_TRUE(game.IsShown("mainMenuRT"));
        game.ClosePopups();
    }
}

// The upgrade is already finished when the result appears, so the workshop wants to open about
// when the player taps replay. Whichever moment that is, the popup stays on top and the workshop
// waits until it is closed.
TEST_F(ResultScreen, LeavesWhatWasJustOpenedForNoFinishedUpgrade) {
    for (double moment : {0.2, 0.4, 0.6}) {
        SCOPED_TRACE(moment);
        // Each moment needs a new game, as the upgrade would otherwise be at another level and the
        // result already seen.
        run.emplace();
        Begin();
        Play(1);
        ASSERT_EQ(G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity")->BuyUpgrade(),
                  PurchaseState::success);
        DeviceClock::Advance(TimeSpan::FromDays(1));
        G::GameHiddenObject()->UI_ButtonSuccessPressed();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
        game.Run(Seconds(moment));
        game.Tap("HOResult/replayButton");
        game.Run(4_s);
        EXPECT_TRUE(game.IsShown("HOResult"));
        EXPECT_FALSE(game.IsShown("UIPanelTechUpgrade")) << "it would lie over the level's popup";
        game.Key("Escape");
        EXPECT_TRUE(game.Opens("UIPanelTechUpgrade"));
    }
}

// The ladder is back some frames before the story's scene, and may hear of the upgrade just then.
TEST_F(ResultScreen, LeadsToASideStoryWithoutTheWorkshop) {
    GoToPage(PanelMenuType::miniGame);
    game.Run(2_s);
    Win(1);
    ASSERT_EQ(G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity")->BuyUpgrade(),
              PurchaseState::success);
    // The story is started before the clock moves, so the upgrade finishes while the player is on
    // the way there.
    G::StatusBar()->StartShard(G::GameDB().DB->Shards.front()->FileName);
    DeviceClock::Advance(TimeSpan::FromDays(1));
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("ButtonMiniGameContainer"); }));
    // Called by hand to let the upgrade be noticed in just the frame in which the ladder is back.
    G::AbilityManager().UpdateTimeElapsed(0.5);
    // Waits the full five seconds for something that must not happen.
    EXPECT_FALSE(game.RunUntil([&] { return game.IsShown("UIPanelTechUpgrade"); }, 5_s));
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::loadDialogue);
}

// After level 1 the tutorial points to the next level, after level 2 to the workshop. The tap goes
// to the tutorial's own hit area, which has to pass it on to the button it shows.
TEST_F(ResultScreen, LeadsNewPlayersToTheNextLevelAndThenToTheWorkshop) {
    struct Case {
        int level;
        const char *lit, *opens;
    };
    for (const Case& c : {Case{1, "continueButton", "UIPopupChapterMenuSwitch"},
                          Case{2, "techUpgradeButton", "UIPanelTechUpgrade"}}) {
        SCOPED_TRACE(c.lit);
        Play(c.level);
        // Begin has marked the workshop's tutorial as completed; here it must be due again.
        G::Tutorial().ResetTutorial("TutorialHO_4");
        G::Tutorial().isTutorialEnabled(true);  // the level's own are over
        G::GameHiddenObject()->UI_ButtonSuccessPressed();
        ASSERT_TRUE(game.RunUntil([] { return G::Tutorial().isTutorialRunning(); }));
        game.Run(6_s);
        EXPECT_TRUE(game.IsShown(c.lit));
        game.Tap("UIPopupTutorial/buttonHit");
        EXPECT_TRUE(game.Opens(c.opens));
        // Switched off before the next round, whose Play needs a free screen.
        G::Tutorial().isTutorialEnabled(false);
        game.ClosePopups();
    }
}

TEST_F(ResultScreen, CoversNoWordsOnTheLongestTelephones) {
    // The size is given when a game is built, so the fixture's first one is replaced.
    run.emplace(TestGame::Options{.width = 2520, .height = 1080});
    Begin();
    Win(1);
    Rect words = TestGame::PlaceOf(*game.Find("HOResult/plate"));
    Rect rewards = TestGame::PlaceOf(*game.Find("HOResult/RewardsContainer"));
    // Along y the plate may start no earlier than the rewards end, with one unit of leeway.
    // Rewards at 300 with a height of 120 allow a plate from 419 on.
    EXPECT_GE(words.y + 1, rewards.y + rewards.height);
}

// Opening the popup by replay and closing it changes nothing. Through continue the panel moves on
// to level 2, but only once the popup covers it, and it keeps the score just won until the player
// goes back with previousButton.
TEST_F(ResultScreen, ShowsTheLevelsBesideIt) {
    Win(1);
    std::string score = ShownScore();
    game.Tap("HOResult/replayButton");
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Run(1_s);
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("HOResult/homeButton")) << "the player only had a look";

    game.Tap("HOResult/continueButton");
    game.Run(0.2_s);
    EXPECT_EQ(game.TextOf("challengeLevelText"), "Level 1") << "it still shines through";
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Run(1_s);
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("challengeLevelText"), "Level 2");
    EXPECT_EQ(ShownScore(), score) << "what the player has just won stays";
    EXPECT_TRUE(game.IsShown("HOResult/playButton"));
    EXPECT_FALSE(game.IsShown("HOResult/continueButton")) << "it was not played yet";
    game.Tap("HOResult/previousButton");
    game.Frame();
    EXPECT_EQ(game.TextOf("challengeLevelText"), "Level 1");
    // Turning back shows level 1 as one to be played again: the score is empty and what was won
    // stands as the high score.
    EXPECT_EQ(ShownScore(), "0");
    EXPECT_EQ(game.TextOf("HighscoreText"), score);
    EXPECT_TRUE(game.IsShown("HOResult/replayButton"));
}

// Level 1 fails, and in the popup the current challenge moves on to level 2 before the player
// returns and plays on. The result must be that of the level on screen, not of the challenge
// selected last.
TEST_F(ResultScreen, IsThatOfTheLevelThatWasPlayedOn) {
    G::Player().Save().VivUziv = 3;
    // Save(2) is called for its effect alone. The popup is expected to pick level 2 further down.
    Save(1).ChallengeCompleted = true, Save(2);
    Play(1);
    G::GameHiddenObject()->timeRemaining = 1;
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }));
    game.Run(1.5_s);
    game.Tap("ReplayButton");
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Run(1_s);
    // Changing the page and coming back makes the popup select a level anew, which moves the
    // current challenge away from the level being played.
    for (const char* page : {"StoryButton", "GamesButton"}) game.Tap(page), game.Run(0.5_s);
    ASSERT_EQ(G::CoreEngineLoader()->currentChallengeSave->Level, 2) << "the latest one";
    game.Key("Escape");
    game.Run(1_s);
    game.Tap("PlayOnButton");
    game.Run(1_s);
    G::GameHiddenObject()->UI_ButtonSuccessPressed();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
    EXPECT_EQ(game.TextOf("challengeLevelText"), "Level 1");
    EXPECT_EQ(game.TextOf("HighscoreText"), ToString(Save(1).Score));
}

TEST_F(ResultScreen, LetsShopsLieOverIt) {
    Win(1);
    for (auto [button, close] : {std::pair{"cashButton", "UIPanelGameShop/buttonClose"},
                                 {"vivuzivButton", "panelGameShopNew/closeButton"},
                                 {"keyButton", "UIPanelGameShop/buttonClose"}}) {
        SCOPED_TRACE(button);
        game.Tap(button);  // fails when something covers it
        game.Run(1_s);
        game.Tap(close);
        game.Run(1_s);
        EXPECT_TRUE(game.IsShown("HOResult/homeButton"));
        EXPECT_FALSE(game.IsShown("extraButton")) << "its menu would lie over the leaderboard";
    }
}

// The key from the chest would lead to another chapter a moment after it is claimed. A button
// tapped before that has to win, so the chapter must be unchanged when the key's time is over.
TEST_F(ResultScreen, LeadsWhereThePlayerWantsRatherThanWhereAChestsKeyDoes) {
    Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    chapter->Save().Completed = true;
    for (const char* button : {"HOResult/ladderButton", "HOResult/techUpgradeButton"}) {
        SCOPED_TRACE(button);
        G::Chapter().SetCurrentChapter(chapter);
        // The chest is given once per level, so the second round has to ask for it again.
        Save(6).IsChallengeChestRewardGiven = false;
        Play(6);  // with a key in its chest
        G::GameHiddenObject()->UI_ButtonSuccessPressed();
        ASSERT_TRUE(game.Opens("UIPopupChestRewards"));
        game.Run(4_s);
        game.Tap("UIPopupChestRewards/claimButton");
        game.Run(3.4_s);  // a moment before the key would lead on
        game.Tap(button);
        game.Run(5_s);
        EXPECT_EQ(G::Chapter().CurrentChapter(), chapter);
        game.ClosePopups();
    }
}

TEST_F(ResultScreen, DoublesTheCashOnce) {
    Win(1);
    game.Tap("doubleCashReward");
    // A second click right after the first, called directly because the button may be covered by
    // then.
    G::Popup()->floatingMainMenu->HOResult->OnClickDoubleCash();
    ASSERT_TRUE(game.Opens("UIPopupRewardedAds"));
    double money = G::Player().Money();
    // The ad answers after three seconds, but the player goes home after one. The reward must
    // arrive all the same.
    FakeService::Of<LocalAds>(Services::Ads()).Next("Show", {}, 3_s);
    game.Tap("buttonWatch");
    game.Run(1_s);
    game.Tap("HOResult/homeButton");
    game.Run(8_s);
    EXPECT_GT(G::Player().Money(), money) << "the ad ended after the player had left";
    money = G::Player().Money();
    Win(1);
    EXPECT_FALSE(game.IsShown("doubleCashReward")) << "not again so soon";

    // Moves the game's time on by eleven minutes, after which doubling is offered again.
    ODateTime::SetWrapTime(TimeSpan(0, 11, 0));
    game.Tap("HOResult/homeButton");
    game.Run(4_s);
    Win(1);
    game.Tap("doubleCashReward");
    ASSERT_TRUE(game.Opens("UIPopupRewardedAds"));
    game.Run(1_s);
    game.Tap("buttonWatch");
    game.Run(1_s);
    // At the third play 40 counts only as 32, and the ad doubles that to 64.
    EXPECT_EQ(game.TextOf("cashRewardText"), "64.00") << "the third time";
    EXPECT_FALSE(game.IsShown("doubleCashReward"));
}
