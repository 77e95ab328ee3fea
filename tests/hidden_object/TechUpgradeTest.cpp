/*
 * Drives the upgrade screen as a player at home would: buying, waiting, hastening and collecting.
 * An upgrade is bought, runs on a timer and raises the ability's level only when it is collected,
 * so the tests move the device clock and then tap or press the back key. Abilities are shared
 * between the screen and the managers behind G, which lets a test prepare them directly and read
 * the result there. After writing a level into a save, UpdateLevel has to be called.
 */
#include "core/records/save/UserData.h"
#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

using enum TechUpgradePanel;

// Somebody at home with money to spend.
struct TechUpgrade : testing::Test {
    TechUpgrade() {
        game.StartAtHome();
        G::Player().Save().Money = 1000;
    }
    // The player has come so far.
    static void GoTo(int id) {
        // Opens every chapter up to this one and closes the later ones, by the order of their IDs:
        // 1010102 leaves 1010103 closed.
        for (const auto& chapter : G::Chapter().Chapters) chapter->Save().HOUnlocked = chapter->ID() <= id;
        G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(id));
    }
    void Open() {
        G::Popup()->ShowTechUpgradePanel();
        ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
        game.Run(1_s);
    }
    static UIPanelTechUpgrade& Screen() { return *G::Popup()->Popup<UIPanelTechUpgrade>(); }
    static Ability& Belt() { return *G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity"); }
    static Ability& Shelves() { return *G::WarehouseManager().GetAbility("warehouse_capacity"); }
    // Bought for free, so the player's money does not matter, and the flag is taken back at once.
    // Afterwards the time is over but the level has not risen yet; that takes collecting.
    static void Finish(Ability& ability) {
        ability.isFree = true;
        ASSERT_EQ(ability.BuyUpgrade(), PurchaseState::success);
        ability.isFree = false;
        DeviceClock::Advance(TimeSpan::FromDays(1));
    }
    // All abilities but one are at their highest. Gives that one.
    static Ability& TrainUpTo(CommanderData& commander, int stepsLeft) {
        Ability* last = nullptr;
        for (const auto& [type, ability] : commander.abilities) {
            // Passive abilities are left as they are. At least one other is needed, as the last of
            // them is given back.
            if (ability->isPassive()) continue;
            last = ability;
            last->Save().Level = last->GetAbilityLevelMaximum();
            last->UpdateLevel();
        }
        // With one step left a single upgrade completes the whole set, with two it does not.
        last->Save().Level -= stepsLeft;
        last->UpdateLevel();
        return *last;
    }
    // Tells whether something was offered within three seconds instead of failing, so the caller
    // decides what that means. The extra second lets the button settle before the tap.
    bool Collects() {
        bool isOffered = game.RunUntil([&] { return game.IsShown("collectTechUpgrades"); }, 3_s);
        game.Run(1_s);
        if (isOffered) game.Tap("collectTechUpgrades");
        return isOffered;
    }

    PlayerGame game;
};

}  // namespace

// The first round buys through the confirmation, the second directly, each with an item of its own
// as the flag is also the index. Later taps on the same places must change neither the money nor
// the finish time.
TEST_F(TechUpgrade, IsPaidOnceHoweverOftenThePlayerTaps) {
    Open();
    for (bool atOnce : {false, true}) {
        Ability& ability = *Screen().techUpgradeList[atOnce]->ability;
        ability.Save().DoNotShowUpgradePopupConfirmation = atOnce;
        double before = G::Player().Money();
        double price = ability.listPrices.front().Value;
        // Noted before the first tap, because the later ones go to this point whatever lies over
        // it by then.
        auto place = game.MiddleOf(*Screen().techUpgradeList[atOnce]->object);

        game.TapAt(place);
        EXPECT_EQ(game.IsShown("confirmationPanelGO"), !atOnce);
        if (!atOnce) game.Tap("confirmationUpgradeButton");
        EXPECT_EQ(G::Player().Money(), before - price);
        int64_t finish = ability.upgradeFinishTime();
        EXPECT_EQ(ability.timerUpgrading.State(), TimerState::Started);

        game.Run(2_s);
        // Aims at where the confirmation button is placed, although it is no longer shown.
        game.TapAt(game.MiddleOf(*Screen().confirmationUpgradeButton->object));
        game.TapAt(place);
        game.TapAt(game.MiddleOf(*Screen().techUpgradeList[2]->object));  // now the shade covers the others
        game.TapAt(place);
        EXPECT_EQ(G::Player().Money(), before - price);
        EXPECT_EQ(ability.upgradeFinishTime(), finish);
        EXPECT_FALSE(game.IsShown("confirmationUpgradeButton"));
    }
}

// The purchase gets as far as the confirmation and then fails as a whole: no money is taken and no
// timer starts.
TEST_F(TechUpgrade, CostsNothingWithoutTheMoney) {
    G::Player().Save().Money = 10;
    Open();
    game.TapAt(*Screen().techUpgradeList[0]->object);
    game.Tap("confirmationUpgradeButton");
    EXPECT_TRUE(game.Opens("UIPopupNotEnoughCurrency"));
    EXPECT_EQ(G::Player().Money(), 10);
    EXPECT_EQ(Belt().timerUpgrading.State(), TimerState::None);
}

TEST_F(TechUpgrade, ShowsWhatTheChapterHas) {
    struct Case {
        int chapter;
        TechUpgradePanel wasOpen, opens;
    };
    // A panel that the chapter has stays open. Without one the screen picks for itself, and one
    // that the chapter lacks is replaced: COMMANDER becomes DRONES in the second chapter but
    // WAREHOUSE in the first, where EMPTY gives CONVEYOR_BELT.
    const Case cases[] = {{1010101, EMPTY, CONVEYOR_BELT}, {1010102, EMPTY, DRONES},
                          {1010103, EMPTY, COMMANDER},     {1010103, WAREHOUSE, WAREHOUSE},
                          {1010102, COMMANDER, DRONES},    {1010101, COMMANDER, WAREHOUSE}};
    auto tabs = [&] {
        std::string shown;
        for (const char* tab : {"Commander", "Drones", "Warehouse", "ConveyorBelt"})
            if (game.IsShown(std::string("tab") + tab)) shown += std::string(tab) + " ";
        return shown;
    };
    Open();
    EXPECT_EQ(tabs(), "Warehouse ConveyorBelt ");
    for (const Case& c : cases) {
        GoTo(c.chapter);
        // Set directly, as if left over from an earlier visit; RefreshUI then has to settle on a
        // panel.
        Screen().currentPanel = c.wasOpen;
        Screen().RefreshUI();
        EXPECT_EQ(Screen().currentPanel, c.opens) << c.chapter << " after " << EnumName(c.wasOpen);
    }
}

// One press is enough: it leaves the screen and does not merely take back the selection.
TEST_F(TechUpgrade, IsLeftWithTheBackKeyWhateverIsSelected) {
    Open();
    game.TapAt(*Screen().techUpgradeList[0]->object);
    ASSERT_TRUE(game.IsShown("confirmationPanelGO"));
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPanelTechUpgrade"));
}

TEST_F(TechUpgrade, IsCollectedWithTheBackKeyBeforeItLeaves) {
    Finish(Belt());
    UIPanelTechUpgrade::ShowFinished();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("collectTechUpgrades"); }));
    game.Run(1_s);
    // While something waits to be collected the back key does that first, and the screen stays
    // open.
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_EQ(Belt().level(), 2);
    EXPECT_FALSE(game.IsShown("collectTechUpgrades"));
    EXPECT_TRUE(game.IsShown("UIPanelTechUpgrade"));
}

// Each is the one that the screen tells of, whatever tab is open.
TEST_F(TechUpgrade, IsCollectedOneByOneWhenThePlayerComesBack) {
    Finish(Belt());
    Finish(Shelves());
    UIPanelTechUpgrade::ShowFinished();
    ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
    ASSERT_TRUE(Collects());
    // The sum is checked because either may come first: both start at 1, so one collected makes 3
    // and two make 4.
    EXPECT_EQ(Belt().level() + Shelves().level(), 3);
    ASSERT_TRUE(Collects());
    EXPECT_EQ(Belt().level() + Shelves().level(), 4);

    // Also when the screen was closed while one waited
    Finish(Belt());
    game.Run(1_s);
    Screen().ForceHide();
    game.Run(1_s);
    Open();
    EXPECT_TRUE(Collects());
    EXPECT_EQ(Belt().level(), 3);
}

// With an upgrade waiting, the tutorial must hold back when the screen opens, and start within a
// second of collecting.
TEST_F(TechUpgrade, IsCollectedBeforeTheNextTutorial) {
    GoTo(1010102);
    Finish(Belt());
    G::Tutorial().isTutorialEnabled(true);
    G::Tutorial().GetTutorial(TutorialType::Tutorial_HO_Result_DronesUpgrade)->SetCompleted(true);
    Open();
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
    ASSERT_TRUE(Collects());
    EXPECT_EQ(Belt().level(), 2);
    EXPECT_TRUE(game.RunUntil([] { return G::Tutorial().isTutorialRunning(); }, 1_s));
}

// While the player thinks about it, another one may finish and open its tab.
TEST_F(TechUpgrade, IsHastenedByTheAdThatWasWatchedForIt) {
    // Without this currency the ad is the only means left, and exactly one can be watched. The
    // count falling to 0 shows that it was used.
    G::Player().Save().VivUziv = G::Player().Save().FreeVivUziv = 0;
    G::Player().Save().Advertisement = 1;
    // Both run at the same time, so the ad has a wrong one it could hasten.
    for (Ability* ability : {&Belt(), &Shelves()}) {
        ability->Save().Level = 2;  // which takes longer
        ability->UpdateLevel();
        ability->isFree = true;
        ability->BuyUpgrade();
    }
    Open();
    double belt = Belt().timerUpgrading.TimeTotal().TotalSeconds();
    double shelves = Shelves().timerUpgrading.TimeTotal().TotalSeconds();
    game.TapAt(*Screen().FindItem("conveyorBelt_capacity")->adsSpeedUpButton->object);
    ASSERT_TRUE(game.Opens("UIPopupRewardedAds"));
    // Changes the tab while the popup is open. The ad must still go to the belt, for which it was
    // asked, and leave the shelves' time exactly as it was.
    Screen().OnClickPanelButton(WAREHOUSE);
    game.Run(1_s);
    game.Tap("buttonWatch");
    EXPECT_TRUE(game.RunUntil([] { return G::Player().Advertisement() == 0; }));
    EXPECT_LT(Belt().timerUpgrading.TimeTotal().TotalSeconds(), belt);
    EXPECT_EQ(Shelves().timerUpgrading.TimeTotal().TotalSeconds(), shelves);
}

// Both texts must change only when a single step is left: with two, the description is the usual
// one and the warning is empty.
TEST_F(TechUpgrade, SaysBeforehandThatTheTrainingBeginsAnew) {
    GoTo(1010103);
    Open();
    CommanderData& commander = *G::CommanderManager().GetSelectedCommander();
    std::string about = game.TextOf("aboutText");
    for (int stepsLeft : {2, 1}) {
        Ability& last = TrainUpTo(commander, stepsLeft);
        Screen().RefreshUI();
        game.Run(1_s);
        EXPECT_EQ(game.TextOf("aboutText") == about, stepsLeft == 2);
        game.TapAt(game.MiddleOf(*Screen().FindItem(last.abilityType())->object));
        ASSERT_TRUE(game.IsShown("confirmationPanelGO"));
        EXPECT_EQ(game.TextOf("lastStepText").empty(), stepsLeft == 2);
    }
}

// The last step raises the commander's level and opens a chest. After claiming, the screen must
// show the new level and still be closable.
TEST_F(TechUpgrade, BringsACommanderOnWithAChest) {
    GoTo(1010103);
    Open();
    ASSERT_EQ(Screen().currentPanel, COMMANDER);
    CommanderData& commander = *G::CommanderManager().GetSelectedCommander();
    int before = commander.level();
    // Leaves one step, which Finish then buys, so that collecting it completes the training.
    Ability& last = TrainUpTo(commander, 1);
    Finish(last);
    ASSERT_TRUE(Collects());
    EXPECT_EQ(commander.level(), before + 1);
    ASSERT_TRUE(game.Opens("UIPopupChestRewards"));
    game.Run(5_s);
    game.Tap("claimButton");
    game.Run(4_s);
    EXPECT_FALSE(game.IsShown("UIPopupChestRewards"));
    EXPECT_EQ(game.TextOf("levelValueText"), std::to_string(before + 1));
    game.Tap("UIPanelTechUpgrade/buttonClose");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPanelTechUpgrade"));
}
