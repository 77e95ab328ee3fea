/*
 * Plays the games page of the chapter menu popup in a running game and checks what it shows,
 * spends and passes on to a level. The fixture starts the game with tutorials off. A test first
 * writes keys, boosters and completed levels into the live save, then opens the popup, taps things
 * by their scene paths and lets game time pass. Choosing a booster, pressing play and pressing
 * start in the level are separate steps, and several tests check what has been taken after which
 * of them.
 */
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/screens/BoosterSlot.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Application.h"
#include "platform/text/DeviceClock.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/SwitchOnTutorials.h"

namespace {

// Starts a whole game for each test. The popup stays closed, so that a test can prepare the save
// before the page reads it.
struct GamesPage : testing::Test {
    GamesPage() {
        game.StartAll();
        for (const char* name :
             {"Tutorial_MainMenu_GamesPopup_1", "Tutorial_MainMenu_GamesPopup_4", "Tutorial_HOPopup_Boost_"})
            SwitchOnTutorials(name);
        game.ShowFloatingMenu();
        // Goes off before the game runs, so that no tutorial covers the page in tests that are
        // about something else. The tests that want one turn this on again at the moment they need
        // it.
        G::Tutorial().isTutorialEnabled(false);
        game.Run(1_s);
    }

    // An ASSERT in a helper leaves only the helper. If the popup does not open, the failure is
    // recorded here and the calling test still goes on with its next line.
    void Open() {
        G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);
        ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    }
    void Complete(int levels) {
        // Runs one level further than asked and marks that one as not completed, so the page has a
        // definite next level. Complete(15) sets levels 1 to 15 to true and level 16 to false.
        for (int level = 1; level <= levels + 1; ++level)
            G::Data().UserData->GetLevelMenuChallengeSave(Current().ID(), level)->ChallengeCompleted =
                level <= levels;
    }
    // Which of the buttons on one place can be pressed.
    std::string Way() const {
        // The names come in the order of this list, each followed by a space, so expected texts
        // end with a space too. Nothing shown gives an empty text.
        std::string shown;
        for (std::string button : {"playButton", "playBlockedButton", "unlockButton", "comingSoonButton"})
            if (game.IsShown("_UIPopupMiniGame/" + button)) shown += button + " ";
        return shown;
    }
    // This and the two below hand out references into the running game, so a test that assigns
    // through them changes the live state and not a copy.
    Chapter& Current() const { return *G::Chapter().CurrentChapter(); }
    PlayerSave& Player() const { return G::Player().Save(); }
    Booster& Get(BoosterType type) const { return *G::BoosterManager().GetBooster(type); }

    PlayerGame game;
};

}  // namespace

TEST_F(GamesPage, OpensTheLevelsForOnePlatinumKey) {
    // Without a key the button leads to the shop. The Escape below closes that again, and the
    // games page underneath must still be usable.
    Player().PlatinumKey = 0;
    Open();
    game.Tap("_UIPopupMiniGame/unlockButton");
    ASSERT_TRUE(game.Opens("UIPopupVivuzivShop")) << "without a key";
    game.Key("Escape");
    game.Run(1_s);
    // Two keys and not one, so that the 1 expected below proves that a single key was taken and
    // not all of them.
    Player().PlatinumKey = 2;
    EXPECT_EQ(Way(), "unlockButton ");
    game.Tap("_UIPopupMiniGame/unlockButton");
    EXPECT_EQ(Player().PlatinumKey, 1);
    EXPECT_EQ(Way(), "playButton ");
    EXPECT_TRUE(game.IsShown("UIPopupChapterMenuSwitch"));

    // The page is already open when the lives go. Leaving it for the story and coming back makes
    // it show its buttons afresh, and the blocked one now joins the play button.
    Get(BoosterType::lifes).SetAmount(0);
    game.Tap("StoryButton");
    game.Tap("GamesButton");
    EXPECT_EQ(Way(), "playButton playBlockedButton ");
}

TEST_F(GamesPage, ClosesItsDetailsWithTheBackKeyFirst) {
    Current().Save().HOUnlocked = true;
    Open();
    game.Tap("showDetailsButton");
    game.Run(1_s);
    ASSERT_TRUE(game.IsShown("ChallengeConditionCollectionDetails"));
    // One press must close only the details. If it reached the popup as well, the second check
    // below would find the whole page gone.
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("ChallengeConditionCollectionDetails"));
    EXPECT_TRUE(game.IsShown("UIPopupChapterMenuSwitch"));
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupChapterMenuSwitch"));
}

TEST_F(GamesPage, SellsTheLoopApart) {
    Player().PlatinumKey = 1;
    // Levels 1 to 15 are done, so the page offers 16. HOUnlocked is not set here, yet the play
    // button shows beside the unlock button, unlike in the first test, where no level was
    // completed.
    Complete(15);
    Open();
    EXPECT_EQ(game.TextOf("_UIPopupMiniGame/headerText"), "LEVEL 16");
    EXPECT_EQ(Way(), "playButton unlockButton ") << "whoever is not sure may play first";
    game.Tap("_UIPopupMiniGame/unlockButton");  // fails when something covers it
    EXPECT_TRUE(Current().HOLoopsUnlocked());
    EXPECT_EQ(Player().PlatinumKey, 0);
    EXPECT_EQ(Way(), "playButton ");
}

TEST_F(GamesPage, ShowsTheRoomOfALevelAndWhatIsSpecialAboutIt) {
    // The flags also decide which boosters can be chosen: slot0 lights up unless the level is
    // veiled, and slot1 only where there are drones.
    struct Case {
        int level;
        const char *room, *things;
        bool hasGift, hasDrones, isVeiled;
    };
    const Case cases[] = {{2, "binding-workshop-level", "11", true, false, false},
                          {3, "winter-garden-level", "13", false, true, false},
                          {5, "map-cabinet-level", "14", false, true, true},
                          {7, "winter-garden-morning-level", "3", false, true, true}};
    // One of each is enough for all four cases, because the play button is never pressed and a
    // mere choice takes nothing from the amount.
    for (BoosterType type : {BoosterType::hintSuperGoggle, BoosterType::objectProcessingSpeedUp})
        Get(type).SetAmount(1);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.level);
        // The levels in the table rise, so each call only adds to what the last one completed. For
        // level 5 it marks 1 to 4 as done and leaves 5 open.
        Complete(c.level - 1);
        Open();
        const Image& room = game.Get<Image>("_UIPopupMiniGame/room");
        // The picture may arrive some time after the popup, so this waits for it and allows for a
        // sprite that is still null.
        EXPECT_TRUE(game.RunUntil([&] { return room.sprite && room.sprite->name == c.room; }));
        EXPECT_EQ(game.TextOf("ChallengeConditionCollection/Panel ObjectsSelected Objective"), c.things);
        EXPECT_EQ(game.IsShown("rewardPanel"), c.hasGift);
        game.Tap("slot0");
        game.Tap("slot1");
        EXPECT_EQ(game.IsShown("slot0/selectedGO"), !c.isVeiled) << "they light up what the belt shows";
        EXPECT_EQ(game.IsShown("slot1/selectedGO"), c.hasDrones) << "they unload drones";
        for (const char* drone : {"drone0", "drone1"}) EXPECT_EQ(game.IsShown(drone), c.hasDrones);
        EXPECT_FALSE(game.IsShown("drone2")) << "the player has two";
        // Closing must also drop the choice. The next case taps slot0 again, and a choice left
        // over from this one would be switched off by that tap instead of on.
        game.Tap("UIPopupChapterMenuSwitch/buttonClose");
        game.Run(2_s);
    }
}

TEST_F(GamesPage, AsksAgainForBoostersWhenThePurseHasChanged) {
    Get(BoosterType::hintSuperGoggle).SetAmount(1);
    Current().Save().HOUnlocked = true;
    Open();
    game.Tap("slot0");
    // Money that arrives after the choice makes the page drop it, so slot0 must be dark once the
    // wait is over.
    G::Player().AddCurrencyValue(CurrencyType::Money, 100);
    game.Run(2.1_s);  // until all of it is counted
    EXPECT_FALSE(game.IsShown("slot0/selectedGO"));

    G::Player().AddCurrencyValue(CurrencyType::Money, 100);
    // A little shorter than the wait above, so the tap comes close to the end of the counting. A
    // choice made that late has to last until play is pressed.
    game.Run(1.9_s);
    game.Tap("slot0");
    game.Tap("_UIPopupMiniGame/playButton");
    game.Run(0.3_s);
    EXPECT_TRUE(G::BoosterManager().IsActive(BoosterType::hintSuperGoggle)) << "for the level that begins";
}

TEST_F(GamesPage, LetsPlayAsSoonAsALifeComesBack) {
    Current().Save().HOUnlocked = true;
    Get(BoosterType::lifes).SetAmount(0);
    game.Run(1_s);
    Open();
    ASSERT_EQ(Way(), "playButton playBlockedButton ");
    // The device clock jumps an hour ahead while the page stays open. The page has to notice the
    // new life by itself, since nothing here opens it again or taps it.
    DeviceClock::Advance(TimeSpan::FromSeconds(3600));
    game.Run(2_s);
    EXPECT_GT(Get(BoosterType::lifes).amount(), 0);
    EXPECT_EQ(Way(), "playButton ");
}

TEST_F(GamesPage, KeepsChosenBoostersWhileThePlayerAnswersTheTelephone) {
    Get(BoosterType::hintSuperGoggle).SetAmount(1);
    Current().Save().HOUnlocked = true;
    Open();
    game.Tap("slot0");
    // A pause and a return, with a frame after each so that the game handles them one by one.
    // Neither may clear the choice, as a change of money would.
    for (bool paused : {true, false}) {
        Application::ReportPause(paused);
        game.Frame();
    }
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("slot0/selectedGO"));
}

TEST_F(GamesPage, LetsABoosterBeTakenOutThatIsExplainedEachTime) {
    Get(BoosterType::hintSuperGoggle).SetAmount(1);
    Current().Save().HOUnlocked = true;
    Open();
    game.Tap("slot0");
    EXPECT_TRUE(game.IsShown("slot0/selectedGO"));
    // Turned on only after the first tap, so the tap that takes the booster out is the first one
    // that could set off an explanation.
    G::Tutorial().isTutorialEnabled(true);
    game.Tap("slot0");
    game.Run(3_s);
    // Whether an explanation comes or not, the booster must end up taken out. It is closed and not
    // followed, since following it would be one more tap on the slot.
    if (G::Tutorial().isTutorialRunning()) game.Tap("UIPopupTutorial/buttonClose");
    game.Run(2_s);
    EXPECT_FALSE(game.IsShown("slot0/selectedGO"));
}

TEST_F(GamesPage, TakesBoostersAlongOnceTheLevelBegins) {
    Get(BoosterType::hintSuperGoggle).SetAmount(3);
    Get(BoosterType::objectProcessingSpeedUp).SetAmount(2);
    Get(BoosterType::doubleCash).SetAmount(0);
    DateTime end = ODateTime::Now();
    // Ten million ticks make a second, so this is 300 seconds ahead, which the timer below shows
    // as 00h 05m 00s.
    end.ticks += 3'000'000'000;
    G::BoosterManager().SetUnlimitedUntil(BoosterType::doubleCash, end);
    Complete(1);  // the second level has no work for drones
    Open();
    for (const char* slot : {"slot0", "slot1", "slot2"}) game.Tap(slot);
    // The slot already shows one less, 3 - 1 = 2, while the amount itself is still 3. Choosing is
    // only a promise.
    EXPECT_EQ(game.TextOf("slot0"), "2");
    EXPECT_EQ(game.TextOf("unlimitedRewardTimer"), "00h 05m 00s");
    EXPECT_EQ(Get(BoosterType::hintSuperGoggle).amount(), 3);
    EXPECT_FALSE(game.IsShown("slot1/selectedGO"));

    game.Tap("_UIPopupMiniGame/playButton");
    // The drone booster is missing although slot1 was tapped, because this level has no use for
    // it. The unlimited one counts as active even with an amount of 0.
    EXPECT_EQ(G::BoosterManager().activeBoosters,
              (std::vector{BoosterType::hintSuperGoggle, BoosterType::doubleCash}));
    EXPECT_TRUE(G::UI()->isUnlimitedHintOnForHO);

    game.WaitForLevel();
    EXPECT_EQ(Get(BoosterType::hintSuperGoggle).amount(), 3) << "the phone may end the game here";
    // Only this press pays: the goggles go from 3 to 2. The drone booster keeps its 2, and the
    // unlimited one stays at 0 instead of falling below it.
    game.Tap("StartButton");
    EXPECT_EQ(Get(BoosterType::hintSuperGoggle).amount(), 2);
    EXPECT_EQ(game.TextOf("hintSuperGoggle/boosterAmountText"), "2");
    EXPECT_EQ(Get(BoosterType::objectProcessingSpeedUp).amount(), 2);
    EXPECT_EQ(Get(BoosterType::doubleCash).amount(), 0);
}

// They would only make them so.
TEST_F(GamesPage, SpendsNoGlassesWhileTorchesAreUnlimited) {
    Get(BoosterType::hintSuperGoggle).SetAmount(1);
    G::BoosterManager().SetUnlimitedUntil(BoosterType::hintTorchlight, ODateTime::Now().AddSeconds(900));
    Current().Save().HOUnlocked = true;
    Open();
    game.Tap("slot0");
    game.Tap("_UIPopupMiniGame/playButton");
    game.WaitForLevel();
    game.Tap("StartButton");
    // The same steps as in the test before, where StartButton took one. Here the amount stays at 1
    // because the torches are unlimited for 900 seconds.
    EXPECT_EQ(Get(BoosterType::hintSuperGoggle).amount(), 1);
}

// Tutorials may be switched on later than that.
TEST_F(GamesPage, TeachesNobodyToOpenWhatIsOpen) {
    Current().Save().Unlocked = Current().Save().HOUnlocked = true;
    Player().PlatinumKey = 1;
    // With none of these in the purse, their slots give no reason for a tutorial that would be
    // mistaken for one of the two expected below.
    for (BoosterType type : {BoosterType::hintSuperGoggle, BoosterType::objectProcessingSpeedUp})
        Get(type).SetAmount(0);
    G::Tutorial().isTutorialEnabled(true);
    Open();
    // The two words only label a failure. What counts is that exactly two tutorials follow each
    // other, each closed before the next can come, and that a third never starts.
    for (const char* about : {"keys", "pages"}) {
        game.Run(3_s);
        ASSERT_TRUE(G::Tutorial().isTutorialRunning()) << about;
        game.Tap("UIPopupTutorial/buttonClose");
    }
    game.Run(3_s);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
    EXPECT_EQ(Player().PlatinumKey, 1);

    G::Tutorial().CheckTutorialSequence();  // as each level does
    // A tutorial that is no longer needed must still count as completed, or whatever waits for it
    // as its predecessor would be held up.
    EXPECT_TRUE(G::Tutorial().CheckPreviousTutorialCompleted(TutorialType::Tutorial_MainMenu_GamesPopup_4));
}

TEST_F(GamesPage, LetsNobodyInWithoutALifeNotEvenATutorial) {
    Current().Save().HOUnlocked = true;
    Get(BoosterType::lifes).SetAmount(0);
    Get(BoosterType::doubleCash).SetAmount(1);
    Open();
    game.Run(1_s);
    G::Tutorial().isTutorialEnabled(true);
    game.Tap("slot2");
    // Both steps are followed through the highlighted button and not closed. Even so, with no
    // lives left, they must neither start the level nor use up the booster.
    for (int step = 0; step < 2; ++step) {
        game.Run(3_s);
        ASSERT_TRUE(G::Tutorial().isTutorialRunning()) << step;
        game.Tap("UIPopupTutorial/buttonHit");
    }
    game.Run(3_s);
    EXPECT_NE(G::UI()->currentStateMenu, StateMenu::CoreGameEngine);
    EXPECT_EQ(Get(BoosterType::doubleCash).amount(), 1);
}

TEST_F(GamesPage, TakesNothingAlongForWhoOnlyReadsAboutIt) {
    for (bool isTaken : {false, true}) {
        Current().Save().HOUnlocked = true;
        Get(BoosterType::doubleCash).SetAmount(1);
        // The second pass needs the same tutorial again, and one that was seen in the first pass
        // would not come back without this.
        G::Tutorial().ResetTutorial("Tutorial_HOPopup_Boost_DoubleCash");
        G::Tutorial().isTutorialEnabled(true);
        Open();
        ASSERT_TRUE(game.RunUntil([] { return G::Tutorial().isTutorialRunning(); }, 5_s));
        game.Run(3_s);
        // Following the tutorial chooses the booster, and closing it leaves the slot as it was.
        game.Tap(isTaken ? "UIPopupTutorial/buttonHit" : "UIPopupTutorial/buttonClose");
        game.Run(1_s);
        EXPECT_EQ(game.Get<BoosterSlot>("slot2").IsArmed(), isTaken);
        game.ClosePopups();
    }
}

TEST_F(GamesPage, TeachesNothingAboutAnEmptySlot) {
    Current().Save().HOUnlocked = true;
    Get(BoosterType::doubleCash).SetAmount(0);
    Open();
    game.Run(1_s);
    // Tutorials come on once the page is open, so only the tap on the slot could start one. With
    // an amount of 0 it must not.
    G::Tutorial().isTutorialEnabled(true);
    EXPECT_FALSE(game.Get<Button>("slot2").interactable) << "looks as if it could be taken along";
    game.Tap("slot2");
    game.Run(1_s);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
}

TEST_F(GamesPage, ShowsTheGiftBesideWhatIsUnlimited) {
    for (BoosterType type : {BoosterType::lifes, BoosterType::hintTorchlight, BoosterType::doubleCash})
        G::BoosterManager().SetUnlimitedUntil(type, ODateTime::Now().AddSeconds(900));
    // The next level is then 2, the one whose gift the table of rooms above expects.
    Complete(1);
    Open();
    ASSERT_TRUE(game.IsShown("rewardPanel"));
    SceneObject* list = game.Find("_UIPopupMiniGame/containerRT");
    // One child for each of the three unlimited boosters. That is the fullest the list gets here,
    // and even then it may not overlap the gift, the labels or the conditions.
    EXPECT_EQ(list->ChildCount(), 3);
    for (const char* part : {"rewardPanel", "labels", "ChallengeConditionCollection"})
        EXPECT_FALSE(game.PlaceOf(*list).Intersects(game.PlaceOf(*game.Find(part)))) << part;
}
