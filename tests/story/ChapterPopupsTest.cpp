/*
 * Plays the windows around a chapter on a whole game: its end with the rewards, the chapter menu,
 * the travel in time and the shards. A test prepares rows and saves, opens a window, taps by the
 * names of scene objects and lets game time run, because windows come, fade and lead on to others
 * with a delay. It then compares the purse, the save flags and what is shown. Tests that kill the
 * game put another one in its place and must call Begin again; Current and Save look their objects
 * up at each call, so they stay usable after that.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/TrophyManager.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "story/screens/UIPanelChapter.h"
#include "story/screens/UIPopupChapterComplete.h"
#include "story/screens/UIPopupChapterEnded.h"
#include "story/screens/UIPopupChapterMenuSwitch.h"
#include "story/screens/UIPopupStory.h"
#include "story/screens/UITimeTravel.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"
#include "support/SwitchOnTutorials.h"

namespace {

// Serves both as the value of a "Shard" reward and as the file name under which the shard's save
// is found.
constexpr const char* Letter = "s01e01c01-a-letter-to-nobody-02";

struct ChapterPopups : testing::Test {
    ChapterPopups() { Begin(); }
    // Apart from the constructor because a game that replaces a killed one has to be started in
    // the same way.
    void Begin() {
        game->StartAll();
        game->ShowFloatingMenu();
        // Tutorials would lie over the windows and take the taps; the tests about them switch them
        // on again.
        G::Tutorial().isTutorialEnabled(false);
        game->Run(1_s);
    }

    // Plays an impatient finger. No game time passes between the taps, and the second goes to the
    // place of the button rather than through it, so it may hit whatever has come up there. The
    // button's object must still exist after the first tap, though it may be hidden.
    void TapTwice(const char* button) {
        game->Tap(button);
        game->TapAt(*game->Find(button));  // whatever lies there by now
        game->Run(1_s);
    }
    Chapter& Current() const { return *G::Chapter().CurrentChapter(); }
    PlayerSave& Save() const { return G::Player().Save(); }

    // The end of the current chapter, which brings these things.
    UIPopupChapterComplete& Complete(const std::vector<std::pair<const char*, const char*>>& rewards,
                                     Seconds time = 3_s) {
        auto& rows = G::GameDB().DB->RewardTemplates;
        std::string id = Current().ChapterCompleteRewardTemplateId();
        // Rows from the database or an earlier call with the same template are dropped, so the
        // window brings exactly what the test lists.
        std::erase_if(rows, [&](const auto& row) { return row->Id == id; });
        for (const auto& [type, value] : rewards)
            rows.push_back(std::make_shared<RewardTemplateDB>(
                RewardTemplateDB{.Id = id, .RewardType = type, .Value = value, .Quantity = 1}));
        SceneObject* made = game->Load("Popups/UIPopupChapterComplete");
        made->SetActive(false);
        auto& popup = *made->GetComponent<UIPopupChapterComplete>();
        // Leaving the window runs this callback, which counts and destroys it. The reference that
        // Complete returns is therefore good only until the window has been left.
        popup.ShowReward(
            &Current(), [this, made] { ++timesLeft, made->Destroy(); }, true);
        game->Run(time);
        return popup;
    }

    // Held in an optional so that KilledGame can exchange the game while the fixture, and with it
    // timesLeft, lives on.
    std::optional<PlayerGame> game{std::in_place};
    int timesLeft = 0;
};

}  // namespace

// ---- The end of a chapter

TEST_F(ChapterPopups, ShowAllMoneyThatTheStoryPays) {
    G::Player().PlayerLevels.clear();  // these pay as well, and say so themselves
    double money = Save().Money;
    for (const auto& episode : G::Episode().Episodes) episode->Unlock();
    // Completing chapters and stories must leave the purse untouched. Money that arrived here
    // would have been paid without a window to show it.
    for (const auto& chapter : G::Chapter().Chapters) {
        chapter->Complete();
        EXPECT_EQ(Save().Money, money) << "before the reward of \"" << chapter->Name() << "\" is shown";
    }
    for (const auto& story : G::Story().Stories) story->Complete();
    EXPECT_EQ(Save().Money, money);
}

TEST_F(ChapterPopups, NameTheRewardsThatFewKnowBySight) {
    Complete({{"Money", "200"}, {"Shard", Letter}, {"Booster", "hintTorchlight"}});
    std::vector<std::string> names;
    // The items are expected in the order of the rewards given above. Money has an empty name,
    // while the booster's id appears as a readable word.
    for (UIRewardItem* item : game->Find("UIPopupChapterComplete")->GetComponentsInChildren<UIRewardItem>())
        names.push_back(item->rewardName->GetText());
    EXPECT_EQ(names, (std::vector<std::string>{"", "Shard", "Torch"}));
}

TEST_F(ChapterPopups, TellOfANewLevelInTheWindowOfItsChapter) {
    // Both state fields are set by hand, so the game counts as being in a dialogue without loading
    // one. The new level then has to wait for the chapter's window instead of asking for its own
    // popup.
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::playDialogue;
    G::Player().AddCurrencyValue(CurrencyType::Exp, 150);  // two levels
    game->Run(1_s);
    // After 0.8 s the promotion has not been told yet. Closing the window now must not lose it:
    // the next window tells it, and the one after that no longer does.
    Complete({{"Money", "200"}}, 0.8_s);
    game->Key("Escape");  // before it is told
    game->Run(1_s);
    Complete({{"Money", "200"}});
    EXPECT_EQ(game->TextOf("promotionText"), "Promoted! Rank 3");
    EXPECT_EQ(game->TextOf("promotion/reward0/quantityLabel"), "200");
    EXPECT_FALSE(G::Popup()->Queue().IsRequested("UIPopupLevelUp"));
    game->Tap("closeButton");
    game->Run(2_s);
    Complete({{"Money", "200"}});
    EXPECT_FALSE(game->IsShown("promotion")) << "once";
}

TEST_F(ChapterPopups, GiveTheRewardsOfAChapterOnce) {
    double before = Save().Money;
    Complete({{"Money", "200"}});
    // The second tap lands while the window is on its way out. It must neither pay another 200 nor
    // run the callback again.
    TapTwice("closeButton");
    game->Run(1_s);
    EXPECT_EQ(Save().Money, before + 200);
    EXPECT_EQ(timesLeft, 1);
    EXPECT_TRUE(Current().ChapterRewardGiven());

    // The same chapter once more, with its rewards marked as given: the button still leads out,
    // but the purse does not change.
    Complete({{"Money", "200"}});
    TapTwice("closeButton");
    game->Run(1_s);
    EXPECT_EQ(Save().Money, before + 200) << "they had been given";
    EXPECT_EQ(timesLeft, 2) << "there must be a way out";
}

TEST_F(ChapterPopups, GiveTheRewardsOnceWhenTheGameIsKilledMeanwhile) {
    double before = Save().Money;
    Complete({{"Money", "200"}});
    G::Data().Save();
    // Keeps the state as saved before the tap. The second one below is made 0.2 s after the tap,
    // while the window may still be closing, so the two stand for a kill on either side of the
    // taking.
    KilledGame untaken;
    game->Tap("closeButton");
    game->Run(0.2_s);
    G::Data().Save();
    KilledGame taken;
    for (const KilledGame* killed : {&untaken, &taken}) {
        killed->Replace(game);
        Begin();
        Complete({{"Money", "200"}});
        game->Tap("closeButton");
        // Both ways end at the same sum. From the first state the 200 are paid now; from the
        // second they were in the save already and are not paid again.
        EXPECT_EQ(Save().Money, before + 200) << (killed == &taken ? "taken" : "untaken");
    }
}

TEST_F(ChapterPopups, KeepTheRewardsForLaterWhenTheBackKeyClosesThem) {
    double before = Save().Money;
    Complete({{"Money", "200"}});
    // The back key leaves the window, so the callback runs, but it takes nothing: purse and flag
    // stay as they were and the rewards can be offered again.
    game->Key("Escape");
    game->Run(2_s);
    EXPECT_EQ(timesLeft, 1);
    EXPECT_EQ(Save().Money, before);
    EXPECT_FALSE(Current().ChapterRewardGiven());
}

TEST_F(ChapterPopups, OfferRewardsAtHomeUntilTheyAreTaken) {
    auto returnHome = [&] {
        // Popups of a priority above 1 are switched off, except the one under test, so that no
        // other window gets in before it.
        for (auto& row : G::GameDB().DB->PopupPriorities)
            row->IsEnabled = row->Priority <= 1 || row->Id == "UIPopupChapterComplete";
        bool isThere = G::UI()->currentStateMenu == StateMenu::home;
        // When the game is at home already there is no change of state to make, so the main menu
        // is shown again instead.
        isThere ? UIPanelMainMenuNew::myInstance()->Show() : G::UI()->ChangeState(StateMenu::home);
        // RunUntil gives up after a while and returns false, which the last check below relies on.
        bool isOffered = game->RunUntil([&] { return game->IsShown("UIPopupChapterComplete/closeButton"); });
        game->Run(1_s);
        return isOffered;
    };
    for (bool isKilled : {true, false}) {
        SCOPED_TRACE(isKilled ? "killed" : "back key");
        // The first round ends with the rewards taken, so the second one needs the flag cleared.
        Current().Save().ChapterRewardGiven = false;
        Current().Complete();
        double before = Save().Money;
        Complete({{"Money", "500"}});
        G::Data().Save();
        KilledGame killed;
        if (isKilled) {
            killed.Replace(game);
            Begin();
        } else {
            game->Key("Escape");
            game->Run(1_s);
        }
        // The first offer at home is closed with the back key as well, so the window has to come a
        // second time. There it is taken, and after that home must not offer it any more.
        for (int i = 0; i < 2; ++i) {
            ASSERT_TRUE(returnHome());
            if (i == 0) game->Key("Escape");
            game->Run(1_s);
        }
        TapTwice("UIPopupChapterComplete/closeButton");
        EXPECT_EQ(Save().Money, before + 500);
        game->Run(4_s);
        game->ClosePopups();
        EXPECT_FALSE(returnHome());
    }
}

TEST_F(ChapterPopups, LeaveAChapterThatIsReadAgainWhereItStands) {
    Chapter& chapter = Current();
    G::Chapter().ForceUnlock(&chapter);
    chapter.Complete();
    // The chapter was completed, is begun again and stands one part further on when the window of
    // its former end is answered. Taking the rewards must set the flag without ending the chapter
    // or moving the reader.
    chapter.MoveFirst();
    G::Chapter().ChapterStart(&chapter);
    chapter.MoveNext();
    const SubChapter* place = chapter.CurrentSubChapter();
    Complete({{"Money", "200"}});
    game->Tap("closeButton");
    EXPECT_TRUE(chapter.ChapterRewardGiven());
    EXPECT_TRUE(chapter.Started());
    EXPECT_EQ(chapter.CurrentSubChapter(), place);
}

// There was nothing left to take, so home does not ask for it again.
TEST_F(ChapterPopups, LetAChapterBeReadAgainFromItsBeginningHoweverItsEndWasLeft) {
    for (bool isKilled : {false, true}) {
        SCOPED_TRACE(isKilled ? "killed" : "back key");
        G::Chapter().ForceUnlock(&Current());
        // With the rewards given before, neither way of leaving the window has anything to keep
        // for later.
        Current().Save().ChapterRewardGiven = true;
        G::Chapter().ChapterStart(&Current());
        while (!Current().IsEndOfSubChapterForChapterEnded()) G::Chapter().SubChapterComplete();
        // The loop stops at the part that ends the chapter; this call completes that one too.
        G::Chapter().SubChapterComplete();
        Complete({{"Money", "200"}});
        if (isKilled) {
            G::Data().Save();
            KilledGame().Replace(game);
            Begin();
        } else {
            game->Key("Escape");
            game->Run(1_s);
        }
        // Whether the window was closed or the game killed under it, the finished chapter must not
        // resume at its last part.
        G::Chapter().ChapterStart(&Current());
        EXPECT_EQ(Current().CurrentSubChapter(), Current().FirstSubChapter);
    }
}

TEST_F(ChapterPopups, LeadNobodyBackWhoHasGoneOnAlready) {
    // A platinum key leads on to the chapter menu once the game is at home, which is what could
    // disturb the player here.
    Complete({{"PlatinumKey", "1"}});
    game->Tap("closeButton");
    game->Run(1.5_s);
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
    // The player opens that menu himself and then the shop over it. If the reward still led on, it
    // would bring the menu to the front; the larger sibling index shows that the shop has stayed
    // on top.
    G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);
    game->Run(0.2_s);
    G::Popup()->ShowVivuzivShopPopup();
    game->Run(4_s);
    EXPECT_GT(game->Find("UIPopupVivuzivShop")->SiblingIndex(),
              game->Find("UIPopupChapterMenuSwitch")->SiblingIndex());
}

TEST_F(ChapterPopups, LeadOnToWhatWasWonAfterTheirSceneHasGone) {
    struct Case {
        std::vector<std::pair<const char*, const char*>> rewards;
        const char* next;
        int level;  // the latest one
    };
    // A letter alone leads to the shard. A letter with a key leads to the levels while one is left
    // to play, and a key leads nowhere when none is left.
    const Case cases[] = {{{{"Shard", Letter}}, "UIPopupPlayShard", 1},
                          {{{"Shard", Letter}, {"PlatinumKey", "1"}}, "UIPopupChapterMenuSwitch", 14},
                          {{{"PlatinumKey", "1"}}, "", 15}};
    auto letter = G::Data().UserData->GetShardSaveByFilename(Letter);
    G::Trophy().Trophies.clear();  // for so many levels there is one, and with it a new rank
    for (const Case& c : cases) {
        // All levels before the latest one are completed. For 14 that means 1 to 13 are done and
        // 14 is still to be won; for 15 the first fourteen are done.
        for (int level = 1; level <= c.level; ++level)
            G::Data().UserData->GetLevelMenuChallengeSave(Current().ID(), level)->ChallengeCompleted =
                level < c.level;
        // The cases share one game, so what the former one collected has to be given back first.
        letter->Collected = Current().Save().ChapterRewardGiven = false;
        Complete(c.rewards);
        game->Tap("closeButton");
        // The comparison with 15 picks out the two cases that bring the letter; the last case has
        // none to collect.
        EXPECT_EQ(letter->Collected, c.level < 15) << c.next;
        // Long enough for the window to go and run its callback before home is reached, so what
        // follows cannot depend on the window's scene.
        game->Run(1.5_s);
        EXPECT_EQ(timesLeft, 1) << c.next;
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
        if (!*c.next) {
            game->Run(4_s);
            EXPECT_FALSE(G::Popup()->IsPopupActive()) << "the levels have been played";
            continue;
        }
        EXPECT_TRUE(game->Opens(c.next));
        game->Key("Escape");
        game->Run(2_s);
        timesLeft = 0;
    }
}

TEST_F(ChapterPopups, LeadNobodyOnWhoHasTurnedToAnotherChapter) {
    Complete({{"PlatinumKey", "1"}});
    game->Tap("closeButton");
    game->Run(1.5_s);
    G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
    // The chapter changes after the window has gone but before it has led on. The 4 s that follow
    // leave time for a popup that should not come.
    ASSERT_TRUE(G::Chapter().GoToNextChapter(true));
    game->Run(4_s);
    EXPECT_FALSE(G::Popup()->IsPopupActive()) << "its levels are not those that were won";
}

// In the first moment at home all popups wait, also the one that the player chooses.
TEST_F(ChapterPopups, LetThePlayerChooseFirst) {
    struct Case {
        const char* popup;
        Action request;
        // Whether the levels still come up once the player has closed his own choice.
        bool isFollowedByLevels;
    };
    // The first request opens the chapter menu itself, the very window that the key would lead to,
    // so nothing follows it. After the other three the levels are still owed.
    for (const Case& c :
         {Case{"_UIPopupStory", [] { G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr); }, false},
          {"UIPanelMap", [] { G::Popup()->ShowMapPanel(); }, true},
          {"UIPopupLogin", [] { G::Popup()->ShowLoginPopup({}); }, true},
          {"settingButton", [] { G::StatusBar()->extraGO->SetActive(true); }, true}}) {
        SCOPED_TRACE(c.popup);
        Current().Save().ChapterRewardGiven = false;
        Complete({{"PlatinumKey", "1"}});
        game->Tap("closeButton");
        game->Run(2.5_s);
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
        // Setting the fields by hand tells nobody, so the queue is told here that home has been
        // reached. The request then comes half a second later, while popups are still held back.
        G::Popup()->Queue().OnChangeStateFinished(StateMenu::home);
        game->Run(0.5_s);
        c.request();
        game->Run(3_s);
        EXPECT_TRUE(game->IsShown(c.popup));
        EXPECT_FALSE(game->IsShown("_UIPopupMiniGame"));
        game->Key("Escape");
        game->Run(2_s);
        EXPECT_EQ(game->IsShown("_UIPopupMiniGame"), c.isFollowedByLevels);
        game->ClosePopups();
    }
}

TEST_F(ChapterPopups, LeadNobodyOnWhoHasGoneElsewhere) {
    Complete({{"PlatinumKey", "1"}});
    game->Tap("closeButton");
    game->Run(1.5_s);
    // The gallery comes first and home after it: the popup must be dropped on the way elsewhere,
    // not put off until the player returns.
    for (StateMenu state : {StateMenu::characterGallery, StateMenu::home}) {
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = state;
        game->Run(4_s);
        EXPECT_FALSE(G::Popup()->IsPopupActive()) << EnumName(state);
    }
}

TEST_F(ChapterPopups, GoOnOnceAlsoAfterATravelInTime) {
    int timesContinued = 0;
    G::Popup()->ShowChapterEnded([&] { ++timesContinued; });
    ASSERT_TRUE(game->Opens("UIPopupChapterEnded"));
    game->Tap("timeTravelButton");
    UITimeTravel& travel = *G::Popup()->floatingMainMenu->timeTravel;
    ASSERT_TRUE(game->RunUntil([&] { return travel.isActive; }));
    // At once, while the other one may still fade out, and a second time.
    travel.Hide();
    // Hiding twice must not bring the end window back twice, or its continuation could run for
    // each of them.
    travel.Hide();
    ASSERT_TRUE(game->Opens("UIPopupChapterEnded"));
    game->Run(1_s);
    // Coming back from the travel is not yet going on; the button has to be tapped, and two taps
    // count once.
    EXPECT_EQ(timesContinued, 0);
    TapTwice("continueButton");
    EXPECT_EQ(timesContinued, 1);
}

// ---- Travelling in time

TEST_F(ChapterPopups, CountTheTravelDown) {
    UITimeTravel& travel = *G::Popup()->floatingMainMenu->timeTravel;
    travel.ShowPopup();
    game->Run(1_s);
    // Remembered to see at the end that opening the popup again does not add a second set of rows.
    int rows = travel.container->ChildCount();
    ActiveItem& clock = *G::ActiveItem().TimeTravel.CoreItem();
    struct Case {
        double seconds;
        const char* text;
    };
    // Units that are zero in front are left out, while the smaller ones keep two digits: 86700 s
    // reads 24h 05m 00s, but 42 s has neither hours nor minutes.
    for (const Case& c :
         {Case{24 * 3600 + 5 * 60, " 24h :05m :00s"}, {59 * 60 + 5, " 59m :05s"}, {42, " 42s"}}) {
        // The spare half second keeps the text from slipping to the next lower second while the
        // popup is refreshed: a little less than 42.5 s still reads 42 s.
        clock.AddDuration(c.seconds + 0.5);
        game->Run(0.3_s);
        EXPECT_NE(game->TextOf("timeTravel/textDescription").find(c.text), std::string::npos)
            << game->TextOf("timeTravel/textDescription");
        // AddDuration adds to what is running, so the clock is stopped before the next case.
        G::ActiveItem().Stop(clock.ID());
    }
    travel.Hide();
    game->Run(1_s);
    travel.ShowPopup();
    EXPECT_EQ(travel.container->ChildCount(), rows);
}

TEST_F(ChapterPopups, TheTravelRunsOnItsButtonWithAllPartsOpen) {
    // The last of all parts, including those still locked; it is open just as long as the travel
    // runs.
    SubChapter* late = Current().AllSubChapters().back();
    ActiveItem& halfAnHour = *G::ActiveItem().TimeTravel.Items.front();
    halfAnHour.Save().NumOfItem = 3;
    G::Data().UserData->GetChapterSave(1010101)->Completed = true;  // the way there opens with it
    game->Load("HomePageChapters")->GetComponent<UIPanelChapter>()->Show();
    game->Run(1_s);
    std::string name = game->TextOf("buttonTimeTravel/plate/text");
    ASSERT_FALSE(late->Unlocked());

    game->Tap("buttonTimeTravel");
    game->Run(1_s);
    // Each tap uses one item, so two of the three go and their times add up.
    for (int tap = 0; tap < 2; ++tap) game->Tap("buttonUse");
    EXPECT_EQ(halfAnHour.NumOfItem(), 1);
    DeviceClock::Advance(TimeSpan::FromSeconds(5));
    game->Run(1_s);
    // Two half hours are 3600 s, and the 5 s by which the device clock was moved leave 3595 s, or
    // 00:59:55.
    EXPECT_EQ(game->TextOf("buttonTimeTravel/plate/text"), "00:59:55");
    EXPECT_TRUE(late->Unlocked());
    // Moves the clock past the end of both items. The button must then show its name again and the
    // part must close.
    DeviceClock::Advance(TimeSpan::FromSeconds(2 * halfAnHour.Duration()));
    game->Run(1_s);
    EXPECT_EQ(game->TextOf("buttonTimeTravel/plate/text"), name);
    EXPECT_FALSE(late->Unlocked());
}

// ---- The current chapter

TEST_F(ChapterPopups, BeginWithTheStoryUntilItWasExplained) {
    struct Case {
        int chapter;
        bool hasTutorials, isKnown, isStory;
    };
    // The first row has all that is needed: the first chapter, tutorials switched on and the
    // explanation not yet seen. Each further row changes one of these, and the story page no
    // longer comes first.
    for (const Case& c : {Case{1010101, true, false, true},
                          {1010101, true, true, false},
                          {1010101, false, false, false},
                          {1010102, true, false, false}}) {
        G::Chapter().GoToChapter(c.chapter);
        G::Tutorial().GetTutorial(TutorialType::Tutorial_MainMenu_StoryPopup_1)->SetCompleted(c.isKnown);
        G::Tutorial().isTutorialEnabled(c.hasTutorials);
        G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);
        ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
        EXPECT_EQ(game->IsShown("_UIPopupStory"), c.isStory)
            << c.chapter << " tutorials " << c.hasTutorials << " known " << c.isKnown;
        game->Run(3_s);
        G::Tutorial().isTutorialEnabled(false);
        game->ClosePopups();
    }
}

TEST_F(ChapterPopups, HaveBothPagesAlsoWithoutLevels) {
    GameDB& db = *G::GameDB().DB;
    // Both the chapter's flag and the level rows go, so the page has nothing to play, unlock or
    // describe and must get by with its "coming soon" button.
    FindRow(db.Chapters, &ChapterDB::Id, Current().ID())->IsHOAvailable = false;
    db.LevelMenuChallenges.clear();
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    game->Tap("GamesButton");
    EXPECT_TRUE(game->IsShown("_UIPopupMiniGame/comingSoonButton"));
    for (const char* part : {"playButton", "unlockButton", "aboutLevel", "droneChallengePanel"})
        EXPECT_FALSE(game->IsShown("_UIPopupMiniGame/" + std::string(part))) << part;
    game->Tap("StoryButton");
    EXPECT_TRUE(game->IsShown("_UIPopupStory"));
}

TEST_F(ChapterPopups, OpenAChapterForOneKeyAndBeginIt) {
    double keys = Save().Key;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    EXPECT_FALSE(game->IsShown("UIPopupChapterMenuSwitch/playButton"));
    // Once the chapter is open, the second tap may fall on a play button in the same place. It
    // must neither cost another key nor begin the chapter.
    TapTwice("unlockButton");
    EXPECT_EQ(Save().Key, keys - 1);
    EXPECT_EQ(Current().PlayNumber(), 0) << "who taps twice has not asked for that yet";
    game->Tap("UIPopupChapterMenuSwitch/playButton");
    EXPECT_EQ(Current().PlayNumber(), 1);
    // Beginning shows in the target state; the dialogue scene itself need not have loaded yet.
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::loadDialogue);
}

TEST_F(ChapterPopups, OfferTheShopWithoutAKey) {
    // Both counts are emptied, so that the unlock button has nothing to spend.
    Save().Key = Save().FreeKey = 0;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    game->Tap("unlockButton");
    EXPECT_TRUE(game->Opens("UIPopupVivuzivShop"));
    EXPECT_FALSE(Current().Unlocked());
}

TEST_F(ChapterPopups, CountGoldKeysAndOfferAllThingsInEachChapter) {
    Save().Key = 5;
    Save().PlatinumKey = 2;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    const int bonus = game->BonusChapter().ID();
    // An ordinary chapter, the bonus chapter and one of a later episode, since the window must
    // offer the same things in all three.
    for (int chapter : {1010103, bonus, 1010201}) {
        G::Chapter().GoToChapter(chapter);
        // The chapter has changed under the open window, and switching to the story page brings
        // the window up to date.
        G::Popup()->Popup<UIPopupChapterMenuSwitch>()->SwitchToStory();
        EXPECT_EQ(game->TextOf("keyAmountText"), "5") << chapter;
        for (const char* shown : {"itemKey", "itemTravel", "itemPlatinum", "shardButton"})
            EXPECT_TRUE(game->IsShown(shown)) << shown << " in " << chapter;
        EXPECT_EQ(game->IsShown("bonusChapter"), chapter == bonus);
    }
}

TEST_F(ChapterPopups, CountTheKeysThatOpenTheChapter) {
    Save().Key = 5;
    Save().PlatinumKey = 2;
    G::Chapter().GoToChapter(game->BonusChapter().ID());
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    // The bonus chapter opens with a platinum key, so while it is locked the platinum keys are
    // counted in place of the gold ones.
    EXPECT_FALSE(game->IsShown("keyAmountText"));
    EXPECT_TRUE(game->IsShown("platinumKeyAmountText"));
    EXPECT_EQ(game->TextOf("platinumKeyAmountText"), "2");
    EXPECT_EQ(game->TextOf("platinumKeyUseText"), "Opens this chapter");
    // Once the chapter is open, the gold keys are counted again and a platinum key is described by
    // its other use, the levels.
    game->Tap("unlockButton");
    game->Run(1_s);
    EXPECT_TRUE(Current().Unlocked());
    EXPECT_TRUE(game->IsShown("keyAmountText"));
    EXPECT_EQ(game->TextOf("platinumKeyUseText"), "Opens levels");
}

TEST_F(ChapterPopups, TakeAlongAPlatinumKeyOrTheOthers) {
    G::Chapter().ForceUnlock(&Current());
    Save().PlatinumKey = 1;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    // Puts the three items into one line: the amount still left, a star if the item is taken
    // along, and "play" at the end if the button can be pressed. "1* 0* 1 play" means that a key
    // and a travel are taken and a platinum key is left.
    auto look = [&] {
        std::string text;
        for (const char* item : {"itemKey", "itemTravel", "itemPlatinum"}) {
            text += game->TextOf(std::string(item) + "/popupStoryItemAmountText");
            if (game->IsShown(std::string(item) + "/popupStoryItemSelectedGO")) text += "*";
            text += " ";
        }
        return text + (game->Get<Button>("UIPopupChapterMenuSwitch/playButton").interactable ? "play" : "");
    };
    struct Case {
        const char* pressed;
        const char* look;
    };
    // The taps build on one another. A travel without a key cannot be played; a key added to it
    // can. The platinum key puts both back, as the amounts 2 and 1 show, and choosing the travel
    // puts the platinum key back in turn. The last tap lets go of the travel, and with nothing
    // chosen the story can be played.
    const Case cases[] = {{"itemTravel", "2 0* 1 "},
                          {"itemKey", "1* 0* 1 play"},
                          {"itemPlatinum", "2 1 0* play"},
                          {"itemTravel", "2 0* 1 "},
                          {"itemTravel", "2 1 1 play"}};
    for (const Case& c : cases) {
        game->Tap(c.pressed);
        EXPECT_EQ(look(), c.look) << c.pressed;
    }
}

TEST_F(ChapterPopups, SellWhatIsMissingForOneVivuziv) {
    Save().Key = Save().FreeKey = Save().PlatinumKey = Save().FreeVivUziv = 0;
    G::ActiveItem().TimeTravel.Items.front()->Save().NumOfItem = 0;
    // Exactly one for each of the three items. If the second tap of a pair bought as well, the
    // purse would be empty before the last item.
    Save().VivUziv = 3;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    for (const char* item : {"itemKey", "itemTravel", "itemPlatinum"}) {
        SCOPED_TRACE(item);
        TapTwice((std::string(item) + "/popupStoryItemBuyVivuzivButton").c_str());
        // An item that is selected counts as taken along, so the one just bought reads 0 with the
        // mark and 1 without it.
        EXPECT_EQ(game->TextOf(std::string(item) + "/popupStoryItemAmountText"),
                  game->IsShown(std::string(item) + "/popupStoryItemSelectedGO") ? "0" : "1");
    }
    EXPECT_EQ(Save().VivUziv, 0);

    // Now both the key and the means to buy it are gone, so the same button has to lead to the
    // shop and close the chapter menu.
    Save().Key = 0;
    G::Popup()->Popup<UIPopupChapterMenuSwitch>()->SwitchToStory();
    game->Tap("itemKey/popupStoryItemBuyVivuzivButton");
    EXPECT_TRUE(game->RunUntil([&] { return game->IsShown("panelGameShopNew"); }));
    game->Run(1_s);
    EXPECT_FALSE(game->IsShown("UIPopupChapterMenuSwitch"));
    EXPECT_EQ(Save().Key, 0);
}

TEST_F(ChapterPopups, SellNothingForGemsThatAreSpentAlready) {
    constexpr int CoinsForGems = 12;
    Save().Key = Save().FreeKey = 0;
    Save().VivUziv = 5;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    // The answer comes 5 s late, so the save to the cloud is still under way during the purchases
    // below.
    game->backend.On("CloudSave", "save",
                     {.body = R"({"ResponseCode":0,"MessageType":"save"})", .delay = 5_s});
    G::Data().SaveToCloud();  // meanwhile nothing is paid
    // The coins are granted while their price is still to be taken off. The key must be refused
    // even though the purse has not gone down yet.
    ASSERT_TRUE(G::GameItem().BuyGameItem(CoinsForGems));
    game->Tap("itemKey/popupStoryItemBuyVivuzivButton");
    EXPECT_EQ(Save().Key, 0);
    game->Run(6_s);
    // After the answer the coins are paid from the 5, which leaves 0; a key sold in between would
    // have had nothing to be paid with.
    EXPECT_EQ(Save().VivUziv, 0);
}

TEST_F(ChapterPopups, SellTheBonusPartOnceAndForAllPlays) {
    G::Chapter().ForceUnlock(&Current());
    Save().VivUziv = 25;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    EXPECT_FALSE(game->IsShown("bonusButton")) << "it would give the chapter away";
    Current().Save().Completed = true;
    // The save was changed by hand, so the page has to be told to look again before the button can
    // appear.
    game->Get<UIPopupStory>("_UIPopupStory").UpdatingUI();
    TapTwice("bonusButton");
    // Both taps may have asked for confirmation. All questions are answered with OK, and the part
    // must still cost 5 once, from 25 down to 20.
    while (game->IsShown("UIPopupConfirmation")) {
        game->Tap("buttonOK");
        game->Run(2_s);
    }
    EXPECT_EQ(Save().VivUziv, 20);
    const SubChapter& bonus = *Current().SubChapters().back();
    EXPECT_EQ(bonus.Type(), SubChapterType::Bonus);
    // Resetting the chapter for another reading must not take the bought part away.
    Current().Reset();
    EXPECT_TRUE(bonus.Unlocked());

    const SubChapter* place = Current().CurrentSubChapter();
    // The button now plays the part instead of selling it, so the purse stays at 20.
    TapTwice("bonusButton");
    EXPECT_EQ(Save().VivUziv, 20);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::loadDialogue);
    EXPECT_EQ(G::Chapter().CurrentSubChapter(), &bonus);
    // The bonus part was current through its file name alone. With the name cleared the chapter is
    // found at the place where it stood before.
    G::Chapter().subChapterFileName.clear();
    EXPECT_EQ(Current().CurrentSubChapter(), place);
}

TEST_F(ChapterPopups, SellNoBonusPartForTheKeysToTheNextChapter) {
    // The next chapter is made to cost two keys, so that having one key left over is not enough.
    FindRow(G::GameDB().DB->ChapterUnlockPrices, &ChapterUnlockPriceDB::ChapterId, 1010103)->Price = 2;
    for (int id : {1010101, 1010102}) G::Chapter().ForceUnlock(id);
    G::Chapter().GoToChapter(1010102);
    Current().Save().Completed = true;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    double price = Current().BonusSubChapters.front()->GetUnlockPrice(CurrencyType::Key);
    auto isOffered = [&](double keys) {
        Save().Key = keys;
        game->Get<UIPopupStory>("_UIPopupStory").UpdatingUI();
        return game->IsShown("bonusButton");
    };
    // Buying with price + 1 keys would leave one, too few for the next chapter, so the part is not
    // offered. With price + 2 the two that are needed remain.
    EXPECT_FALSE(isOffered(price + 1));
    EXPECT_TRUE(isOffered(price + 2));
    for (const auto& chapter : G::Chapter().Chapters) chapter->Save().Unlocked = true;
    EXPECT_TRUE(isOffered(price)) << "no chapter needs a key any more";
}

TEST_F(ChapterPopups, TeachNewPlayersWhatTheirKeysOpen) {
    using enum TutorialType;
    struct Step {
        TutorialType tutorial;
        const char* press;
    };
    // Lets each tutorial come up, checks that it is the expected one and presses a button in its
    // window. A failed assertion in here leaves the lambda alone, not the test.
    auto follow = [&](std::initializer_list<Step> steps) {
        for (const Step& step : steps) {
            game->Run(3_s);
            ASSERT_TRUE(G::Tutorial().GetTutorial(step.tutorial)->IsRunning()) << EnumName(step.tutorial);
            game->Tap(std::string("UIPopupTutorial/") + step.press);
        }
        game->Run(3_s);
        EXPECT_FALSE(G::Tutorial().isTutorialRunning());
    };
    for (const char* name : {"Tutorial_MainMenu_StoryPopup_2", "Tutorial_MainMenu_GamesPopup_1",
                             "Tutorial_MainMenu_GamesPopup_4"})
        SwitchOnTutorials(name);
    G::Tutorial().isTutorialEnabled(true);
    G::Tutorial().ResetTutorial("Tutorial_MainMenu_StoryPopup_1");
    double keys = Save().Key, platinumKeys = Save().PlatinumKey;
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game->Opens("UIPopupChapterMenuSwitch"));
    // The second step presses the button that the tutorial points to, and this spends the key. The
    // chapter is opened by it but not begun, so the play button has to be there afterwards.
    follow({{Tutorial_MainMenu_StoryPopup_1, "buttonClose"}, {Tutorial_MainMenu_StoryPopup_2, "buttonHit"}});
    EXPECT_TRUE(Current().Unlocked());
    EXPECT_EQ(Save().Key, keys - 1);
    EXPECT_TRUE(game->IsShown("_UIPopupStory/playButton")) << "the story comes first";

    game->Tap("GamesButton");
    // The middle step is the one that spends the platinum key and opens the levels; the steps
    // around it are just closed.
    follow({{Tutorial_MainMenu_GamesPopup_1, "buttonClose"},
            {Tutorial_MainMenu_GamesPopup_2, "buttonHit"},
            {Tutorial_MainMenu_GamesPopup_4, "buttonClose"}});
    EXPECT_TRUE(Current().Save().HOUnlocked);
    EXPECT_EQ(Save().PlatinumKey, platinumKeys - 1);
    EXPECT_TRUE(game->IsShown("_UIPopupMiniGame/playButton")) << "nothing has begun yet";
}

// ---- Shards

TEST_F(ChapterPopups, SellShardsInTheirOrderAndEachOnce) {
    double before = Save().VivUziv;
    G::Popup()->ShowChapterShardsPopup();
    ASSERT_TRUE(game->Opens("UIPopupChapterShards"));
    // The second shard cannot be bought before the first one, whose purchase brings up its button.
    EXPECT_FALSE(game->IsShown("shard2/buyButton"));
    TapTwice("shard1/buyButton");
    // Both taps have asked.
    while (game->IsShown("UIPopupConfirmation")) {
        game->Tap("buttonOK");
        game->Run(2_s);
    }
    // Two confirmations were answered with OK, yet the price of 3 is taken once.
    EXPECT_EQ(Save().VivUziv, before - 3);
    EXPECT_TRUE(game->IsShown("shard1/playButton"));
    EXPECT_TRUE(game->IsShown("shard2/buyButton"));
}

TEST_F(ChapterPopups, FindShardsAtTheirLevels) {
    struct Case {
        int chapter, level;
        bool isFound;
    };
    // For both chapters the level just before the shard is followed by the level that has it. The
    // cases share one save, so the levels have to rise within a chapter.
    const Case cases[] = {{1010101, 4, false}, {1010101, 5, true}, {1010102, 9, false}, {1010102, 10, true}};
    for (const Case& c : cases) {
        G::Chapter().GoToChapter(c.chapter);
        for (int level = 1; level < c.level; ++level)
            G::Data().UserData->GetLevelMenuChallengeSave(c.chapter, level)->ChallengeCompleted = true;
        // Called for its effect: the level reached gets a save of its own without being completed.
        // In the second case levels 1 to 4 are done and 5 is merely reached, which is enough to
        // find the shard.
        G::Data().UserData->GetLevelMenuChallengeSave(c.chapter, c.level);
        G::Popup()->ShowChapterShardsPopup();
        ASSERT_TRUE(game->Opens("UIPopupChapterShards"));
        EXPECT_EQ(game->IsShown("shard1/playButton"), c.isFound) << c.chapter << " level " << c.level;
        game->Key("Escape");
        game->Run(1_s);
    }
}

TEST_F(ChapterPopups, WarnBeforeAShardGivesTheEndAway) {
    // The warning is itself a tutorial and would not come with tutorials switched off.
    G::Tutorial().isTutorialEnabled(true);
    G::Popup()->ShowPlayShardPopup(G::GameDB().DB->Shards.front());
    ASSERT_TRUE(game->Opens("UIPopupPlayShard"));
    game->Tap("UIPopupPlayShard/playButton");
    game->Run(3_s);
    EXPECT_TRUE(G::Tutorial().isTutorialRunning());
    // An empty name shows that the shard has not begun: the press on play was held back by the
    // warning.
    EXPECT_EQ(G::Chapter().subChapterFileName, "");
    game->Tap("toggleShowThisAgain");
    game->Tap("UIPopupTutorial/buttonClose");
    game->Run(2_s);
    EXPECT_EQ(G::Chapter().subChapterFileName, "") << "it has only warned";
    // Closing the warning does not play by itself. It takes a second press, which now goes through
    // and sets the name of the shard's file.
    game->Tap("UIPopupPlayShard/playButton");
    game->Run(1_s);
    EXPECT_EQ(G::Chapter().subChapterFileName, G::GameDB().DB->Shards.front()->FileName);
}
