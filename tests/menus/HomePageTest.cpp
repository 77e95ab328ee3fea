/*
 * Checks the newer home page in a fully started game: turning chapters, their pictures, the doors
 * to other pages, and the popups, offers and lessons that follow one another when the page shows.
 * Tests put the save into the state they need, show the page through Refresh and look at what
 * comes up. Popups keep a distance in time from each other, so tests that expect several move the
 * clock with Pass in between and let the game run on. The last test builds its own games, because
 * it needs several screen sizes.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/config/IGameConfig.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "economy/shop/UIPanelGameItemBundle.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/SwitchOnTutorials.h"

namespace {

constexpr int One = ChapterManager::ChapterOneID, Two = 1010102, Three = 1010103;

struct HomePage : testing::Test {
    PlayerGame game;

    // The page is left four seconds to settle, so tests begin with whatever a new player meets at
    // home already under way.
    HomePage() {
        game.StartAll();
        G::UI()->ChangeState(StateMenu::home);
        game.Run(4_s);
    }
    UIPanelMainMenuNew& Page() const { return *UIPanelMainMenuNew::myInstance(); }
    static PlayerSave& Player() { return G::Player().Save(); }
    static std::shared_ptr<LevelMenuChallengeSave> Level(int chapter, int level) {
        return G::Data().UserData->GetLevelMenuChallengeSave(chapter, level);
    }
    // Moves the clock by a part of a day without running a frame: 0.01 is 864 seconds, 0.001 about
    // 86. Calls add up, and the game notices only when it runs again.
    static void Pass(double days) {
        ODateTime::SetWrapTime(ODateTime::WrapTime() + TimeSpan::FromSeconds(days * 86400));
    }
    // Showing the page starts its round of popups anew; five seconds are enough for the first one
    // to appear.
    void Refresh() {
        Page().Show();
        game.Run(5_s);
    }
    // Both flags are needed. A chapter that is completed but whose reward was not given brings up
    // the popup for that reward first, ahead of the others.
    static void Read(int chapter) {
        ChapterSave& save = G::Chapter().GetChapter(chapter)->Save();
        save.Completed = save.ChapterRewardGiven = true;
    }
    void OpenChapters() {
        for (int id : {One, Two, Three}) G::Chapter().ForceUnlock(G::Chapter().GetChapter(id));
        Refresh();
    }
};

}  // namespace

TEST_F(HomePage, TurnsToTheChaptersThatAreOpen) {
    Read(Two);
    OpenChapters();
    std::string walk;
    // Writes down the page as one piece of text: an arrow for each button that is shown, number
    // and title between them, and a mark where the next chapter is also offered in words. That
    // happens at chapter 2, the one that has been read.
    auto note = [&] {
        walk += (game.IsShown("prevChapterButton") ? "<" : "") + game.TextOf("chapterNumberText") + " " +
                game.TextOf("chapterTitleText") + (game.IsShown("nextChapterText") ? " in words" : "") +
                (game.IsShown("nextChapterButton") ? "> " : " ");
    };
    for (const char* button : {"nextChapterButton", "nextChapterButton", "prevChapterButton"}) {
        note();
        game.Tap(button);
        game.Run(0.1_s);
    }
    // The loop notes the page before each press, so the last stop needs a note of its own. The
    // walk goes 1, 2, 3 and back to 2.
    note();
    EXPECT_EQ(walk,
              "CHAPTER 1 Page Forty> <CHAPTER 2 The Floor That Is Not Listed in words> "
              "<CHAPTER 3 Oil for One More Night> <CHAPTER 2 The Floor That Is Not Listed in words> ");
}

TEST_F(HomePage, SaysThatTheStoryRestsAfterItsLastChapterAlone) {
    constexpr int skipped = Two, endOfEpisode = 1010104, last = 1010202;
    // One chapter in the middle stays locked, which must not change where the story is said to
    // rest.
    for (const auto& chapter : G::Chapter().Chapters) chapter->Save().Unlocked = chapter->ID() != skipped;
    auto setState = [](StateMenu state) { G::UI()->currentStateMenu = G::UI()->targetStateMenu = state; };
    for (int id : {endOfEpisode, last}) {
        G::Chapter().GoToChapter(id);
        game.ClosePopups();
        // The popup at a chapter's end belongs to the dialogue, so the state is set to that for it
        // and back to home for the page.
        setState(StateMenu::playDialogue);
        G::Popup()->ShowChapterEnded({});
        ASSERT_TRUE(game.Opens("UIPopupChapterEnded"));
        std::string text = game.TextOf("UIPopupChapterEnded/textDescription");
        EXPECT_EQ(text.starts_with("Here the story rests"), id == last) << text;
        game.Tap("UIPopupChapterEnded/continueButton");
        setState(StateMenu::home);
        for (bool isRead : {false, true}) {
            G::Chapter().GetChapter(id)->Save().Completed = isRead;
            Refresh();
            // Being read is not enough, and being last is not enough: the end of an episode never
            // shows the note, and the last chapter shows it only once it is completed.
            EXPECT_EQ(game.IsShown("toBeContinued"), isRead && id == last) << id;
        }
    }
}

TEST_F(HomePage, EndsWithThePictureOfTheChapterChosenLast) {
    OpenChapters();
    // Without an effect name chapter two has a still picture, while the others have an animated
    // one. The walks thus change between both kinds in either direction, and return to a chapter
    // just left.
    FindRow(G::GameDB().DB->Chapters, &ChapterDB::Id, Two)->VFXName.clear();
    const std::vector<int> walks[] = {{Two}, {Two, Three}, {Three, Two}, {Two, Three}, {One, Three, One}};
    // Downloads overlap, or the clean-up of one with the next.
    for (double pause : {0.0, 0.05, 0.3, 1.0})
        for (const auto& walk : walks) {
            for (int chapter : walk) {
                G::Chapter().GoToChapter(chapter);
                Page().Show();
                game.Run(Seconds(pause));
            }
            // By now all that was begun on the way must have come to rest, so a late result from
            // an earlier chapter would show.
            game.Run(4_s);
            const Chapter& last = *G::Chapter().CurrentChapter();
            const Image& image = *Page().imageBackground;
            bool isAnimated = last.ID() != Two;
            // An animated picture is a single child with the image itself switched off; a still
            // one has no child and the image on. A second child would be left over from a chapter
            // passed on the way.
            EXPECT_EQ(image.object->ChildCount(), isAnimated ? 1 : 0) << last.Name() << ", pause " << pause;
            EXPECT_EQ(image.IsEnabled(), !isAnimated) << last.Name() << ", pause " << pause;
            if (!isAnimated) {
                EXPECT_EQ(image.sprite->name, last.ImageName()) << "pause " << pause;
            }
        }
}

TEST_F(HomePage, LeadsToAllThatIsToReadAndBack) {
    const std::pair<const char*, const char*> contents[] = {{"chapter", "ButtonChapter 0"},
                                                            {"episode", "pageEpisode"},
                                                            {"quiz", "pageQuiz"},
                                                            {"storyBackground", "timeline"},
                                                            {"storyMenu", "_panelListStory"}};
    for (const auto& [entry, opens] : contents) {
        G::UI()->isStoryMode = false;  // as when the player comes from the levels
        game.Tap("contentsButton");
        game.Run(1_s);
        game.Tap("UIPopupContents/" + std::string(entry));
        game.Run(2_s);
        EXPECT_TRUE(game.IsShown(opens)) << entry;
        bool asksToQuit = opens == std::string("_panelListStory");  // where the key leads out of the game
        asksToQuit ? game.Tap("buttonHome") : game.Key("Escape");
        game.Run(3_s);
        ASSERT_TRUE(game.IsShown("pageMain")) << entry;
    }

    // An empty list must still open the page, with a hint in place of questions.
    G::Chapter().CurrentChapter()->QuizList.Clear();
    game.Tap("contentsButton");
    game.Run(1_s);
    game.Tap("UIPopupContents/quiz");
    game.Run(2_s);
    EXPECT_EQ(game.TextOf("pageQuiz/textHint"), "There is no quiz about this chapter.");
}

TEST_F(HomePage, WaitsForNothingThatNobodyHasUsed) {
    for (const BoosterRecharge* recharge : {G::StatusBar()->lives.Get(), G::StatusBar()->hints.Get()})
        EXPECT_EQ(recharge->textTimer->GetText(), "") << EnumName(recharge->type);
}

TEST_F(HomePage, LeadsToTheCastAndTheAwards) {
    const std::pair<const char*, StateMenu> buttons[] = {{"castButton", StateMenu::characterGallery},
                                                         {"awardsButton", StateMenu::characterAward}};
    for (const auto& [button, state] : buttons) {
        game.Tap(button);
        game.Run(3_s);
        EXPECT_EQ(G::UI()->currentStateMenu, state) << button;
        game.Tap("buttonHome");
        game.Run(4_s);
        // Coming home may bring up popups, which would lie over the next button.
        game.ClosePopups();
        ASSERT_TRUE(game.IsShown("pageMain")) << button;
    }
}

TEST_F(HomePage, LeavesNewPlayersAloneWithDailyRewardsAtFirst) {
    // ShowDailyLogin calls back at once when it has nothing to show. A callback that has not come
    // by the time it returns therefore means that the player is being asked.
    auto isAsked = [&] {
        int asked = 0;
        Page().ShowDailyLogin([&] { ++asked; });
        return asked == 0;  // else it goes on at once
    };
    EXPECT_FALSE(isAsked());
    // Level 2 lies below the limit. Level 3 then exists but is not completed, and it holds the
    // reward back even though level 4 is done.
    Level(One, 2)->ChallengeCompleted = true;
    Level(One, 3);
    EXPECT_FALSE(isAsked());
    Level(One, 4)->ChallengeCompleted = true;
    EXPECT_FALSE(isAsked()) << "the first one from level 3 on counts";
    Level(One, 3)->ChallengeCompleted = true;
    EXPECT_TRUE(isAsked());
    // With no level from 3 on completed, more than a day of playing is the other way to qualify.
    Level(One, 3)->ChallengeCompleted = false;
    Pass(1.1);
    EXPECT_TRUE(isAsked());
}

TEST_F(HomePage, AsksOnceForTheDailyRewardHoweverOftenItShows) {
    Level(One, 3)->ChallengeCompleted = true;
    // Two rounds begin right after each other, yet they may put only one daily reward in the
    // queue.
    Page().Show();
    Refresh();
    game.Tap("UIPopupDailyLogin/ButtonClaim");
    game.Run(6_s);
    // Over fourteen minutes pass, so a second popup could not be hidden merely by the distance
    // that popups keep.
    Pass(0.01);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupDailyLogin"));
}

TEST_F(HomePage, CanBePressedAsSoonAsTheDailyRewardHasFaded) {
    Level(One, 3)->ChallengeCompleted = true;
    Refresh();
    game.Tap("UIPopupDailyLogin/closeButton");
    const CanvasGroup& gift = *game.Find("UIPopupDailyLogin")->GetComponent<CanvasGroup>();
    // Stops while the popup is still fading, below a tenth of its opacity. The press that follows
    // must reach the page beneath it.
    ASSERT_TRUE(game.RunUntil([&] { return gift.alpha < 0.1f; }));
    game.Tap("playButton");
    EXPECT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
}

TEST_F(HomePage, KeepsTheRowOfGiftsWhenAChaptersRewardHasWaited) {
    G::Tutorial().isTutorialEnabled(false);
    Level(One, 3)->ChallengeCompleted = true;
    // Completed without its reward given, so the chapter's popup comes first. Closing it must lead
    // on to the daily reward and not end the round.
    G::Chapter().GetChapter(One)->Save().Completed = true;  // the game was ended there
    Refresh();
    ASSERT_TRUE(game.IsShown("UIPopupChapterComplete"));
    game.Key("Escape");
    game.Run(2_s);
    Pass(0.01);  // it keeps a distance from other popups
    EXPECT_TRUE(game.Opens("UIPopupDailyLogin"));
}

TEST_F(HomePage, AsksForOneThingAfterTheOther) {
    G::Tutorial().isTutorialEnabled(false);
    // Each popup needs its own ground: a read chapter for the login, level 3 for the daily reward,
    // five games for the page to like, and a due time of zero for the offer.
    Read(One);
    Level(One, 3)->ChallengeCompleted = true;
    Player().NumGamePlayed = 5;
    Player().NextDailyOfferAvailableAt = 0;
    // The second round must not queue anything twice, or the expected order below would break.
    for (int i = 0; i < 2; ++i) Page().Show();  // however often
    for (const char* popup :
         {"UIPopupDailyLogin", "UIPopupDailyOffer", "UIPopupLogin", "UIPopupFacebookLike"}) {
        ASSERT_TRUE(game.Opens(popup)) << popup;
        G::Popup()->Queue().GetPopupInstance(popup)->Hide();
        game.Run(2_s);
        Pass(0.001);  // they keep a distance
    }
}

TEST_F(HomePage, OffersTheBundleAndTeachesOnceTheGiftOfTheDayIsTaken) {
    G::GameDB().DB->GameItemBundles[0]->StartTime = "20240101 00:00:00";
    // The row of the bundle was changed after the start, so its manager is rebuilt to take the new
    // start time up. The requirement is then set by hand on the bundle it has chosen.
    Rebuild(G::GameItemBundle());
    game.Frame();
    G::GameItemBundle().currentGameItemBundle->isMeetRequirement = true;
    G::Tutorial().ResetTutorial("Tutorial_MainMenu_StoryPopup_1");
    Level(One, 3)->ChallengeCompleted = true;
    Refresh();
    ASSERT_TRUE(game.IsShown("UIPopupDailyLogin"));
    // While the daily reward is open, neither the bundle nor the lesson may appear; closing it
    // must bring both.
    EXPECT_FALSE(game.IsShown("UIPanelGameItemBundle") || game.IsShown("UIPopupChapterMenuSwitch"));
    game.Tap("UIPopupDailyLogin/closeButton");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("UIPanelGameItemBundle"); }));
    EXPECT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    G::UI()->ChangeState(StateMenu::characterGallery);  // as from there into the story
    game.Run(3_s);
    EXPECT_FALSE(game.IsShown("UIPanelGameItemBundle"));
}

// Which sells the same bag.
TEST_F(HomePage, KeepsTheDailyOfferAloneOffTheWindowOfTheBundle) {
    G::Popup()->panelGameItemBundle()->Show();
    // The offer is held back while the window of the bundle is open, but it must not block the
    // queue: a level-up asked for later still gets its turn, and the offer appears as soon as the
    // window closes.
    G::Popup()->ShowDailyOfferPopup({});
    game.Run(3_s);
    EXPECT_FALSE(game.IsShown("UIPopupDailyOffer"));
    EXPECT_FALSE(G::Popup()->IsPopupActive()) << "chests would wait for it";
    G::Popup()->ShowLevelUp(2, {});
    EXPECT_TRUE(game.Opens("UIPopupLevelUp"));
    game.Tap("UIPopupLevelUp/confirmButton");
    game.Run(3_s);
    Pass(0.001);  // popups leave a pause between them
    game.Run(1_s);
    ASSERT_FALSE(game.IsShown("UIPopupDailyOffer"));
    game.Tap("UIPanelGameItemBundle/buttonClose");
    EXPECT_TRUE(game.Opens("UIPopupDailyOffer"));
}

TEST_F(HomePage, TeachesNobodyWhoHasAlreadyGoneOn) {
    for (bool isGone : {true, false}) {
        G::Tutorial().ResetTutorial("Tutorial_MainMenu_StoryPopup_1");
        Page().Show();
        // Leaves in the moment the round begins, before the lesson had time to open. In the second
        // pass the player stays, and the same wait has to bring it.
        if (isGone) game.Tap("castButton");
        game.Run(5_s);
        EXPECT_EQ(game.IsShown("UIPopupChapterMenuSwitch"), !isGone);
        if (isGone) G::UI()->ChangeState(StateMenu::home);
        game.Run(0.8_s);
    }
}

// The levels would open once the story is left, and so over the chapter that begins. In the first moment at
// home all popups wait, and the lesson may be among them.
TEST_F(HomePage, TeachesNobodyBehindTheStory) {
    Read(One);
    // Keeps the login, which a read chapter would otherwise bring, out of the way.
    Player().isLoginShown = true;
    for (double moment : {0.5, 1.2}) {
        SCOPED_TRACE(moment);
        G::Tutorial().ResetTutorial("Tutorial_MainMenu_GamesPopup_2");
        // Tells the queue that home has just been reached, so its first wait begins again. One
        // moment lies early in the round and the other later.
        G::Popup()->Queue().OnChangeStateFinished(StateMenu::home);
        Page().Show();
        game.Run(Seconds(moment));
        game.Tap("pageMain/playButton");
        game.Run(2_s);
        EXPECT_TRUE(game.IsShown("_UIPopupStory"));
        game.Key("Escape");
        game.Run(2_s);
        EXPECT_FALSE(game.IsShown("UIPopupChapterMenuSwitch"));
    }
}

TEST_F(HomePage, LeavesNothingOverALevel) {
    G::Tutorial().isTutorialEnabled(false);
    G::Chapter().CurrentChapter()->Save().HOUnlocked = true;
    G::Popup()->ShowLoginPopup({});
    ASSERT_TRUE(game.Opens("UIPopupLogin"));
    // Opens above the login, which is still there when the level starts and has to be gone once
    // the level runs.
    G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Tap("_UIPopupMiniGame/playButton");
    game.Run(5_s);
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::CoreGameEngine);
    EXPECT_FALSE(game.IsShown("UIPopupLogin"));
}

TEST_F(HomePage, OffersSomethingOnceADayUnlessThereIsNothing) {
    Player().StartedPlayingSince = ODateTime::Now().AddDays(10).ticks;  // no daily reward in between
    Pass(1.1);
    int64_t due = Player().NextDailyOfferAvailableAt;
    // Takes all items away but keeps them for later. With nothing to sell no offer can be made,
    // and its due time must stay as it was, or the day's offer would be lost.
    auto items = std::exchange(G::GameItem().GameItems, {});
    Refresh();
    EXPECT_EQ(Player().NextDailyOfferAvailableAt, due);

    G::GameItem().GameItems = std::move(items);
    Refresh();
    ASSERT_TRUE(game.IsShown("UIPopupDailyOffer"));
    game.Key("Escape");
    game.Run(2_s);
    // Closing the offer unbought uses it up as well: the next one is most of a day away, so
    // showing the page again brings none.
    EXPECT_GT(Player().NextDailyOfferAvailableAt, ODateTime::Now().AddDays(0.9).ticks);
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupDailyOffer"));
}

TEST_F(HomePage, LeadsOnceToTheGamesOwnPage) {
    Player().NumGamePlayed = 5;
    Refresh();
    game.Tap("UIPopupFacebookLike/goToButton");
    EXPECT_EQ(game.openedLinks, std::vector<std::string>{G::GameConfig().FacebookPageUrl()});
    // Following the link is what counts, and it is remembered in the save, so the popup does not
    // return.
    EXPECT_TRUE(Player().HasLikedFacebook);
    game.ClosePopups();
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupFacebookLike"));
}

TEST_F(HomePage, OffersGuestsAnAccountAfterTheFirstChapter) {
    G::Tutorial().isTutorialEnabled(false);
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupLogin"));

    Read(One);
    Refresh();
    ASSERT_TRUE(game.IsShown("UIPopupLogin"));
    EXPECT_EQ(Page().gameLevelText->GetText(), "Lv. 1") << "looking for level 3 must not begin it";
    game.Tap("buttonLoginGuest");
    game.Run(1_s);
    game.Tap("UIPopupConfirmation/buttonOK");
    game.Run(6_s);
    // A whole day later the account must still not be offered again, although the first chapter is
    // read as before.
    Pass(1);
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupLogin")) << "one answer is enough";
}

TEST_F(HomePage, PaysForFiveRewardedAdsAndThenCountsDown) {
    double before = G::Player().VivUziv();
    for (int ad = 1; ad <= 5; ++ad) {
        game.Tap("watchAdsVivuzivButton");
        game.Run(1_s);
        game.Tap("UIPopupRewardedAds/buttonWatch");
        game.Run(4_s);
        EXPECT_EQ(G::Player().VivUziv(), before + ad);
    }
    // Each of the five ads paid one. The fifth starts a pause of half an hour, in which the button
    // cannot be pressed.
    EXPECT_FALSE(Page().watchAdsVivuzivButton->interactable);
    EXPECT_EQ(Page().watchAdsVivuzivText->GetText(), "00:30:00");
    // 0.51 hours are 30.6 minutes, just past the end of the pause.
    Pass(0.51 / 24);
    game.Run(1_s);
    EXPECT_TRUE(Page().watchAdsVivuzivButton->interactable);
    EXPECT_EQ(Page().watchAdsVivuzivText->GetText(), "Earn gems");
}

TEST_F(HomePage, CountsFinishedUpgradesUntilTheyAreCollected) {
    Ability& belt = *G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity");
    belt.isFree = true;
    belt.BuyUpgrade();
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("techUpgradeTimerText"));
    EXPECT_FALSE(game.IsShown("techUpgradeActiveIconGO"));
    Pass(1);
    // A day later the upgrade is ready: the countdown gives way to the number of upgrades to
    // collect, and LevelUp collects this one.
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("techUpgradeTimerText"));
    EXPECT_EQ(game.TextOf("availableTechUpgradeText"), "1");
    belt.LevelUp();
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("techUpgradeActiveIconGO"));
}

TEST_F(HomePage, ExplainsTheChestsAndThenTheLadder) {
    for (const char* name : {"Chest_Rewards", "TutorialHO_23"}) SwitchOnTutorials(name);
    Level(One, 1)->ChallengeCompleted = true;
    Level(One, 2);
    Refresh();
    using enum TutorialType;
    for (TutorialType expected : {Chest_Rewards, Chest_Rewards_Bar, TutorialHO_23}) {
        // The two lessons about the chests follow each other in one round, while the ladder's
        // waits until the page is shown again.
        if (expected == TutorialHO_23) Refresh();  // the next time
        const Tutorial* running = G::Tutorial().currentTutorial;
        ASSERT_TRUE(running) << EnumName(expected);
        EXPECT_EQ(running->Name(), EnumName(expected));
        game.PressAt({640, 360});  // anywhere
        game.Release();
        if (expected == TutorialHO_23) game.Key("Escape");
        game.Run(3_s);
    }
    EXPECT_TRUE(game.IsShown("pageMiniGame"));
}

TEST_F(HomePage, InvitesToTheWorkshop) {
    // Starts the lesson's routine directly, without the conditions under which the page would
    // begin it.
    Page().StartRoutine(Page().ShowTutorialHO_4());
    game.Run(3_s);
    game.Key("Escape");
    EXPECT_TRUE(game.Opens("UIPanelTechUpgrade"));
}

TEST_F(HomePage, TakesUpChangesWhileAnotherPageIsShown) {
    Page().GotoPanel(PanelMenuType::chapter);
    game.Run(2_s);
    Read(One);
    // The update reaches the main page while another one is in front. Its label must be right when
    // the player returns, with no further call to refresh it.
    Page().UpdatingUI();  // a chapter's popup has closed
    Page().GotoPanel(PanelMenuType::main);
    game.Run(2_s);
    EXPECT_EQ(game.TextOf("pageMain/ladderButton/label"), "Lv. 1");
}

TEST(HomePageOnAllScreens, HasRoomForAllItsDoorsAndTheCommander) {
    for (auto [width, height] : {std::pair{1024, 768}, {1280, 720}, {2340, 1080}}) {
        SCOPED_TRACE(std::to_string(width) + " x " + std::to_string(height));
        // The size is fixed when a game is made, so each screen gets a game of its own.
        PlayerGame game({.width = width, .height = height});
        game.StartAtHome();
        for (const char* door : {"contents", "map", "techUpgrade", "ladder", "cast", "news",
                                 "nonStandardOffer", "watchAdsVivuziv", "awards", "play"}) {
            game.Press(door + std::string("Button"));
            // The finger moves off to the upper edge before it lifts, so the door is reached but
            // not opened, and the next one can be tried on the same page.
            game.PressAt({float(width) / 2, 1});  // without using it
            game.Release();
        }
        Rect figure = TestGame::PlaceOf(*game.Find("pageMain/imageActiveCommander"));
        // The figure must end before the button for the previous chapter begins. On its other side
        // it may reach behind the doors, but its middle has to stay clear of them.
        EXPECT_LT(figure.x + figure.width, TestGame::PlaceOf(*game.Find("pageMain/prevChapterButton")).x);
        Rect doors = TestGame::PlaceOf(*game.Find("pageMain/castButton"));
        EXPECT_GT(figure.x + figure.width / 2, doors.x + doors.width);
    }
}
