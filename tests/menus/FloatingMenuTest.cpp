/*
 * Checks the menu that floats over the scenes together with what it carries: its strip and
 * amounts, its panels among the popups, the sign that something is under way, the reward for
 * players who return, and the countdown of unlimited boosters. The fixture starts a whole game at
 * a fixed date and gives the menu three seconds to appear. The two ReturnReward tests instead hold
 * the game in an optional, because they end it and go on with another one. Save data is edited
 * directly to set a situation up, and the clock moves through SetDate or by running the game.
 */
#include <gtest/gtest.h>

#include "accounts/news/UIPanelNews.h"
#include "audio/jukebox/UIPanelMusicJukeBox.h"
#include "characters/inventory/UIPanelInventory.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/UnlimitedRewardTimer.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Application.h"
#include "platform/base/Screen.h"
#include "platform/ui/EventSystem.h"
#include "saves/DataManager.h"
#include "story/screens/UITimeTravel.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

struct FloatingMenu : testing::Test {
    FloatingMenu() {
        game.SetDate("20240510 12:00:00");
        game.StartAll();
        G::Popup()->ShowFloatingMainMenu();
        game.Run(3_s);
    }
    UIPanelFloatingMainMenu& Menu() const { return *G::Popup()->floatingMainMenu; }
    PlayerSave& Save() const { return G::Player().Save(); }
    // Keys and end times are parallel lists, so both must grow together. The value is a point in
    // time, not a length: a negative length gives an end that has already passed.
    void AddUnlimited(const char* booster, TimeSpan length) {
        Save().UnlimitedBoosterUntilKeys.push_back(booster);
        Save().UnlimitedBoosterUntilValues.push_back((ODateTime::Now() + length).ticks);
    }

    PlayerGame game;
};

}  // namespace

TEST_F(FloatingMenu, WelcomesBackWhoWasAwayForThreeDays) {
    struct Case {
        TimeSpan away;
        bool isWelcomed;
    };
    // The limit is 72 hours: 71 hours are one too few, and three days exactly are enough. A
    // negative time puts the last login five days into the future, which must not count as an
    // absence.
    const Case cases[] = {{TimeSpan(71, 0, 0), false},
                          {TimeSpan::FromDays(-5), false},  // the clock went back
                          {TimeSpan::FromDays(3), true},
                          {TimeSpan(), false}};  // just welcomed
    for (const Case& c : cases) {
        Save().lastLogin = (ODateTime::Now() - c.away).ticks;
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
        G::Popup()->ShowFloatingMainMenu();
        game.Run(2_s);
        // The instance may be null or present but inactive, and both count as not welcomed.
        UIPopup* popup = G::Popup()->Queue().GetPopupInstance("UIPopupReturnReward");
        EXPECT_EQ(popup && popup->isActive, c.isWelcomed) << c.away.TotalHours() << " hours away";
        if (c.isWelcomed) game.Tap("claimButton");
        // The time of the last login is renewed on both paths: after 71 hours without a reward,
        // and after three days once the reward is claimed.
        EXPECT_LT(ODateTime::Now().ticks - Save().lastLogin, TimeSpan::TicksPerMinute);
        game.Run(2_s);
    }
}

TEST(ReturnReward, WaitsUntilItIsTakenAndIsGivenOnce) {
    // The optional lets a KilledGame put another game in place of this one; the lambdas reach it
    // by reference and so work on whichever game is current.
    std::optional<PlayerGame> game(std::in_place);
    auto isOffered = [&](const char* date) {
        game->SetDate(date);
        game->StartAll();
        G::UI()->ChangeState(StateMenu::home);
        game->Run(4_s);
        return game->IsShown("UIPopupReturnReward");
    };
    // The pause is reported before the game is ended, unlike with atOnce below, which is made
    // straight after the tap.
    auto kill = [&] {
        Application::ReportPause(true);
        KilledGame killed;
        killed.Replace(game);
    };
    EXPECT_FALSE(isOffered("20260105 12:00:00"));
    kill();
    // Four days have passed since the first start. One minute later the offer must still stand, so
    // merely showing it may not renew the last login.
    EXPECT_TRUE(isOffered("20260109 12:00:00"));
    kill();
    EXPECT_TRUE(isOffered("20260109 12:01:00"));
    G::Popup()->ShowFloatingMainMenu();  // another scene
    double money = G::Player().Money();
    game->Tap("claimButton");
    // Made before another frame runs, then kept until the end of the test, where it stands for a
    // game that ended in the very moment of the claim.
    KilledGame atOnce;
    game->Run(3_s);
    EXPECT_FALSE(game->IsShown("UIPopupReturnReward"));
    EXPECT_EQ(G::Player().Money(), money + 300);
    kill();
    EXPECT_FALSE(isOffered("20260109 12:02:00"));
    EXPECT_EQ(G::Player().Money(), money + 300);
    atOnce.Replace(game);
    bool isOfferedAgain = isOffered("20260109 12:02:00");
    // If the reward is offered again, the 300 must be missing from the money; if not, they must be
    // there. Anything else would lose the reward or pay it twice.
    EXPECT_EQ(G::Player().Money(), isOfferedAgain ? money : money + 300) << "both or neither";
}

TEST(ReturnReward, BelongsToTheGameThatComesFromTheCloud) {
    for (bool isTakenThere : {true, false}) {
        SCOPED_TRACE(isTakenThere);
        std::optional<PlayerGame> game(std::in_place);
        auto start = [&] {
            game->SetDate("20260110 12:00:00");
            game->StartAll();
            G::UI()->ChangeState(StateMenu::home);
            game->Run(4_s);
        };
        start();
        double money = G::Player().Money();
        int64_t now = ODateTime::Now().ticks, daysAgo = now - 5 * TimeSpan::TicksPerDay;
        // The backup and the running game get opposite answers. With isTakenThere the backup has a
        // login of just now, while the running game was left five days ago and so shows the popup.
        G::Player().Save().lastLogin = isTakenThere ? now : daysAgo;
        G::Data().Backup();
        G::Player().Save().lastLogin = isTakenThere ? daysAgo : now;
        G::Popup()->ShowFloatingMainMenu();
        game->Run(3_s);
        ASSERT_EQ(game->IsShown("UIPopupReturnReward"), isTakenThere);

        G::Data().Restore();  // as a load does, before the game restarts
        // The popup still stands from the old save, but the restored one has had its reward.
        // Claiming now must not pay, which the unchanged money at the end proves.
        if (isTakenThere) game->TapAt(*game->Find("claimButton"));
        game->Run(1_s);
        Application::ReportPause(true);
        game->Frame();
        KilledGame killed;
        killed.Replace(game);
        start();
        // After the restart only the restored save decides: the reward is offered just when it was
        // still due there.
        EXPECT_EQ(game->IsShown("UIPopupReturnReward"), !isTakenThere);
        EXPECT_EQ(G::Player().Money(), money);
    }
}

TEST_F(FloatingMenu, ShowsItsStripWhereItIsNeeded) {
    using enum StateMenu;
    struct Case {
        StateMenu state;
        bool hasStrip, hasAmounts;
    };
    const Case cases[] = {{home, true, true},
                          {loadDialogue, false, false},
                          {playDialogue, true, false},
                          {characterGallery, false, false},
                          {storyMenu, true, true},
                          {CoreGameEngine, false, false},
                          {storyBackground, true, false}};
    for (const Case& c : cases) {
        // Calls the handler directly, so each state is checked without playing the change of
        // scenes.
        G::UI()->OnChangeStateFinished(c.state);
        EXPECT_EQ(Menu().mainMenuRT->IsActive(), c.hasStrip) << EnumName(c.state);
        EXPECT_EQ(Menu().panelStatus->currencyContainerGO->IsActive(), c.hasAmounts) << EnumName(c.state);
    }
}

TEST_F(FloatingMenu, ClosesItsPanelsWhenItsStripSlidesAway) {
    Menu().OnClickShowHideMenuButton();
    game.Run(2_s);
    Menu().timeTravel->ShowPopup();
    Menu().HOResult->object->SetActive(true);
    game.Run(1_s);
    Menu().OnClickShowHideMenuButton();
    game.Run(2_s);
    for (const char* part : {"mainMenuRT", "timeTravel", "HOResult"})
        EXPECT_FALSE(game.IsShown(part)) << part;
}

TEST_F(FloatingMenu, ShowsItsPanelsOverThePopupsThatAreOpen) {
    // Finds what a tap in the middle of the screen would hit, and so what really lies in front
    // there.
    auto front = [] { return EventSystem::HitTest(Screen::Size() / 2); };
    G::Popup()->AddToPriorityPopup("UIPopupContents");
    game.Run(2_s);
    SceneObject* popup = game.Find("UIPopupContents");
    UIStatus& bar = *Menu().panelStatus;
    for (UIPopup* panel : std::initializer_list<UIPopup*>{bar.uiSetting, Menu().panelNews, bar.panelMusic,
                                                          bar.panelInventory, Menu().timeTravel}) {
        SCOPED_TRACE(panel->object->name);
        G::Popup()->ShowPanelGameShop(RewardType::Key);
        game.Run(2_s);
        game.Tap("UIPanelGameShop/buttonClose");
        game.Run(0.2_s);
        panel->Show();  // while the shop still closes
        game.Run(2_s);
        EXPECT_TRUE(front()->IsChildOf(panel->object)) << front()->name;
        panel->Hide();
        game.Run(1_s);
        EXPECT_TRUE(front()->IsChildOf(popup)) << front()->name;
        // Showing a panel may lift it over the popup only for as long as it is open. Afterwards
        // the menu must be back below, or it would cover popups that are still in use.
        EXPECT_LT(Menu().object->SiblingIndex(), popup->SiblingIndex());
    }
}

TEST_F(FloatingMenu, LeavesATutorialOverAPanelThatOpensMeanwhile) {
    G::Tutorial().isTutorialEnabled(true);
    G::Popup()->ShowTutorial(TutorialType::TutorialMain_PreCash);
    game.Run(1_s);
    Menu().panelNews->Show();
    game.Run(1_s);
    game.Tap("UIPopupTutorial(Clone)/buttonClose");  // fails when something covers it
}

// Here the panel is the oldest. What opened later is closed from the top down, and the panel must
// still be there at the end.
TEST_F(FloatingMenu, LeavesItsPanelsBelowTheShopsThatOpenLater) {
    Menu().panelNews->Show();
    game.Run(1_s);
    G::Popup()->AddToPriorityPopup("UIPopupContents");
    game.Run(1_s);
    G::Popup()->ShowPanelGameShop(RewardType::Key);
    game.Run(2_s);
    game.Tap("UIPanelGameShop/buttonClose");  // fails when something covers it
    game.Run(1_s);
    Menu().panelStatus->ShowVivuzivShop(G::Popup()->canvasUI()->object);
    game.Run(2_s);
    game.Tap("panelGameShopNew/closeButton");
    game.Run(1_s);
    game.Tap("UIPopupContents/buttonClose");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("panelNews"));
}

TEST_F(FloatingMenu, ShowsThatSomethingIsUnderWay) {
    for (bool isBusy : {true, false}) {
        G::EventQueue().CallEvent(isBusy ? "OnProgressStart" : "OnProgressFinish");
        game.Run(25_s);  // a sign-in may take long; only a purchase lets the player go on before
        EXPECT_EQ(game.IsShown("panelLoadingSG"), isBusy);
    }
}

TEST_F(FloatingMenu, CountsUnlimitedBoostersDownAndForgetsThem) {
    AddUnlimited("hintGoggle", -TimeSpan(0, 1, 0));  // while the game was closed
    AddUnlimited("lifes", TimeSpan(26, 0, 0));
    AddUnlimited("doubleCash", TimeSpan());  // ends just now
    AddUnlimited("hintTorchlight", TimeSpan::FromSeconds(3));
    SceneObject* place = game.Make(R"({"size": [400, 300]})");
    // Showing the timer repeatedly must not double its rows. Of the four boosters two are over,
    // one of them ending exactly now, so two rows remain.
    for (int time = 0; time < 3; ++time) G::Popup()->ShowUnlimitedRewardTimer(place);

    auto& timer = *place->GetComponentInChildren<UnlimitedRewardTimer>();
    ASSERT_EQ(timer.itemList.size(), 2u);
    EXPECT_EQ(timer.itemList[0]->boosterType, BoosterType::hintTorchlight) << "the newest one on top";
    UnlimitedRewardTimerItem* lives = timer.FindItem(RewardType::UnlimitedBooster, BoosterType::lifes);
    ASSERT_TRUE(lives);
    // 26 hours are one day and two hours, and only the two hours are shown.
    EXPECT_EQ(lives->textTimer->GetText(), "02h 00m 00s");  // days are left out
    EXPECT_TRUE(game.IsShown("stockHints/infinity"));

    // Thirty seconds after noon the three seconds of hintTorchlight are over, so its row, its
    // saved entry and the sign at the hints all have to go, while the lives keep theirs.
    game.SetDate("20240510 12:00:30");
    game.Run(1_s);
    EXPECT_EQ(timer.itemList.size(), 1u);
    EXPECT_EQ(Save().UnlimitedBoosterUntilKeys, std::vector<std::string>{"lifes"});
    EXPECT_FALSE(game.IsShown("stockHints/infinity"));
    EXPECT_TRUE(game.IsShown("stockLives/infinity"));
    game.SetDate("20240512 12:00:00");
    game.Run(1_s);
    EXPECT_FALSE(timer.object->IsActiveSelf());
    EXPECT_TRUE(Save().UnlimitedBoosterUntilValues.empty());

    AddUnlimited("lifes", TimeSpan(1, 0, 0));
    G::Popup()->ShowUnlimitedRewardTimer(place);
    EXPECT_TRUE(game.IsShown("stockLives/infinity"));
    // A fresh save has no boosters, so the sign must vanish although the hour has not run out.
    Save() = PlayerSave();
    G::Popup()->ShowUnlimitedRewardTimer(place);
    EXPECT_FALSE(game.IsShown("stockLives/infinity"));

    // The booster is added while the timer's place is inactive; once the place is active again,
    // the row must be there with its full hour.
    place->SetActive(false);  // the player is on another page
    AddUnlimited("lifes", TimeSpan(1, 0, 0));
    G::Popup()->ShowUnlimitedRewardTimer();
    place->SetActive(true);
    ASSERT_EQ(timer.itemList.size(), 1u);
    EXPECT_EQ(timer.itemList[0]->textTimer->GetText(), "01h 00m 00s");
}
