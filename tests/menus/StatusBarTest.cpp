/*
 * Plays the status bar with taps, keys and direct calls in a fully started game, and checks which
 * panels and amounts are visible afterwards. Many tests turn on timing: a second tap comes while a
 * shop is still opening or closing, and pauses such as 0.1 or 0.2 s place it there. Tap() fails
 * when something covers its target, so a successful tap is often the check itself, while TapAt()
 * goes to a position whatever lies there. The fixture begins at home with its popups closed, and
 * several tests close them again between their cases.
 */
#include "accounts/UserManager.h"
#include "audio/jukebox/UIPanelMusicJukeBox.h"
#include "characters/inventory/UIPanelInventory.h"
#include "core/engine/GameEngine.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatusBar.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Screen.h"
#include "platform/ui/EventSystem.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"

namespace {

struct StatusBar : testing::Test {
    StatusBar() {
        game.AcceptAgreement();
        game.StartAll();
        G::UI()->ChangeState(StateMenu::home);
        game.Run(3_s);
        // The home page has had three seconds to open its own popups, so they are closed here and
        // not in the middle of a test.
        CloseAll();
    }
    // What the home page has opened by itself.
    void CloseAll() {
        // Goes over a copy of the list, since hiding a popup may change the list itself. The
        // references are checked because hiding one popup may remove another.
        for (UIPopup* popup : std::vector<Ref<UIPopup>>(G::Popup()->Queue().ListPopupActive))
            if (popup) popup->ForceHide();
        game.Run(1_s);
    }
    UIStatus& Bar() { return *G::StatusBar(); }

    PlayerGame game;
};

}  // namespace

TEST_F(StatusBar, ShowsAllAmountsButNoKeysOverTheLadder) {
    // Names the ones not shown, so a failure tells which they are.
    auto hidden = [this] {
        std::string amounts;
        for (const char* name :
             {"stockLives", "stockHints", "keyButton", "platinumKeyButton", "cashButton", "vivuzivButton"})
            if (!game.IsShown(name)) amounts += name + std::string(" ");
        return amounts;
    };
    EXPECT_EQ(hidden(), "");
    OpenLadder();
    game.Run(1_s);
    // In the ladder the lives have a sign of their own, stockLivesHO; cashButton and vivuzivButton
    // stay.
    EXPECT_EQ(hidden(), "stockLives stockHints keyButton platinumKeyButton ");
    EXPECT_TRUE(game.IsShown("stockLivesHO"));
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_EQ(hidden(), "");
}

TEST_F(StatusBar, ShowsInFrontWhatWasPressedLast) {
    struct Case {
        const char *first, *then, *panel;
    };
    const Case cases[] = {
        {"cashButton", "vivuzivButton", "panelGameShopNew"},
        {"cashButton", "avatarButton", "UIPanelInventoryNew"},
        {"vivuzivButton", "cashButton", "UIPanelGameShop"},
    };
    // A first press on an amount may start a tutorial instead of opening the shop, so tutorials
    // are switched off.
    G::Tutorial().isTutorialEnabled(false);
    for (const Case& c : cases)
        for (bool isShopOpen : {false, true})
            for (double pause : {0.1, 0.4, 0.8}) {
                if (isShopOpen) game.Tap("keyButton");
                game.Run(2_s);
                // The position is taken before the first panel opens, and tapped later even if the
                // button is covered by then.
                Vector2 then = game.MiddleOf(*game.Find(c.then));
                // Two taps, one frame apart, then two more frames: the second must not disturb the
                // panel that is opening.
                for (int taps : {1, 2}) game.TapAt(*game.Find(c.first)), game.Frames(taps);
                game.Run(Seconds(pause));
                game.TapAt(then);
                game.Run(3_s);
                // The panel in front is found by what the middle of the screen hits, which may be
                // any child of it.
                SceneObject* front = EventSystem::HitTest(Screen::Size() / 2);
                EXPECT_TRUE(front->IsChildOf(game.Find(c.panel)))
                    << c.first << " twice, " << pause << " s, " << c.then
                    << (isShopOpen ? ", in the shop" : "") << ": " << front->name;
                CloseAll();
            }
}

TEST_F(StatusBar, OpensAShopOverTheOlderInventoryThatIsStillOpening) {
    G::Tutorial().isTutorialEnabled(false);
    Bar().panelInventory->Show();
    game.Run(0.1_s);
    game.Tap("cashButton");
    game.Run(2_s);
    game.Tap("UIPanelGameShop/buttonClose");  // fails when something covers it
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("panelInventory"));
}

TEST_F(StatusBar, RaisesNoOtherShopOverOneThatIsStillOpening) {
    G::Tutorial().isTutorialEnabled(false);
    game.Tap("cashButton");
    game.Run(2_s);
    game.Tap("vivuzivButton");
    game.Run(0.1_s);
    // This tap comes 0.1 s into the opening. The shop must neither close nor fall behind the other
    // one, or the tap two seconds later would fail.
    game.TapAt(*game.Find("panelGameShopNew/closeButton"));
    game.Run(2_s);
    game.Tap("panelGameShopNew/closeButton");
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("UIPanelGameShop"));
    EXPECT_FALSE(game.IsShown("panelGameShopNew"));
}

// Such a tap means nothing else, so no line of a story is skipped. Only the bar's own buttons answer at once.
TEST_F(StatusBar, ClosesItsSmallMenuWithATapBesideIt) {
    G::Tutorial().isTutorialEnabled(false);
    struct Case {
        const char* button;
        bool opensPopup;
    };
    // The type of the list is deduced from the first element, which is why only that one is
    // written with its type.
    for (const Case& c : {Case{"playButton", false}, {"extraButton", false}, {"cashButton", true}}) {
        SCOPED_TRACE(c.button);
        game.Tap("extraButton");
        game.Run(1_s);
        ASSERT_TRUE(game.IsShown("extraGO"));
        // The open menu may lie over the button, so the tap goes by position.
        game.TapAt(*game.Find(c.button));
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown("extraGO"));
        EXPECT_EQ(G::Popup()->IsPopupActive(), c.opensPopup);
    }
    CloseAll();
    game.Tap("playButton");  // fails when something still covers it
}

// A shop that still opens changes its goods only once it is there.
TEST_F(StatusBar, OpensNoShopOverWhatIsChosenAfterIt) {
    G::Tutorial().isTutorialEnabled(false);
    // All four taps fall within 0.28 s, while the first shop may still be opening; the settings,
    // chosen last, must end in front.
    for (const char* button : {"cashButton", "keyButton", "extraButton", "settingButton"}) {
        game.Tap(button);
        game.Run(0.07_s);
    }
    game.Run(3_s);
    game.Press("uiSetting/buttonClose");  // fails when something covers it
}

TEST_F(StatusBar, CountsAmountsWhileThePlayerWrites) {
    game.Tap("textNameInput");
    game.Frame();
    G::Player().AddCurrencyValue(CurrencyType::Money, 1000);
    G::UI()->UpdatePanelStatusPlayer();
    EXPECT_EQ(game.TextOf("cashButton/label"), "250") << "not the end before the count";
    game.Run(1_s);
    std::string halfway = game.TextOf("cashButton/label");
    // std::stoi stops at the separator: "1,250" would read as 1 and fail the lower bound, so both
    // bounds also show that the count has not ended.
    EXPECT_GT(std::stoi(halfway), 300) << halfway;
    EXPECT_LT(std::stoi(halfway), 1000) << halfway;

    game.Type(" II");
    // Taken while the amount still counts and compared when it is done, as a refresh of the bar
    // must not write over what is being typed.
    std::string name = Bar().textNameInput->GetText();
    game.Run(2_s);
    EXPECT_EQ(game.TextOf("cashButton/label"), "1,250");
    EXPECT_EQ(Bar().textNameInput->GetText(), name);
    game.Key("Return");
    game.Frame();
    EXPECT_EQ(G::User().Save().DisplayName, name);
    EXPECT_TRUE(name.ends_with(" II")) << name;

    Bar().textNameInput->SetText("   ");
    Bar().textNameInput->OnEndEdit("   ");
    EXPECT_EQ(Bar().textNameInput->GetText(), name) << "blanks are no name";
}

TEST_F(StatusBar, ShowsUnlimitedLivesOnlyWhileTheyLast) {
    const auto& signs = Bar().lives->imagesInfinity;
    auto areShown = [](SceneObject* sign) { return sign->IsActiveSelf(); };
    G::BoosterManager().SetUnlimitedUntil(BoosterType::lifes, ODateTime::Now().AddSeconds(60));
    OpenLadder();
    game.Run(2_s);
    EXPECT_TRUE(std::ranges::all_of(signs, areShown));
    // The date is set past the end of the 60 seconds instead of waiting for it.
    game.SetDate("20240510 12:02:00");
    game.Run(2_s);
    EXPECT_TRUE(std::ranges::none_of(signs, areShown));
}

TEST_F(StatusBar, GreetsWithTheFirstNameOfTheAccount) {
    G::Player().SetGoogleLoggedOn(true);
    G::Player().GetAccountSave(SocialAccountType::Google, false)->DisplayName = "Ada Quill";
    Bar().UpdateUI();
    EXPECT_EQ(Bar().textNameInput->GetText(), "Ada");
    EXPECT_EQ(Bar().textNameHO->GetText(), "Ada");
    // From here the player's own name replaces that of the account: with "Quill" saved, a blank
    // entry brings back "Quill" and no longer "Ada".
    G::User().Save().DisplayName = "Quill";
    Bar().textNameInput->OnEndEdit(" ");
    EXPECT_EQ(Bar().textNameInput->GetText(), "Quill")
        << "blanks are no name, so the player's own comes back";
}

TEST_F(StatusBar, ExplainsAnAmountOnceAndThenOpensItsShop) {
    game.Tap("keyButton");
    game.Run(3_s);
    EXPECT_TRUE(G::Tutorial().isTutorialRunning());
    // Ending the tutorial also opens the shop that was asked for, without a second tap on the
    // button.
    game.Key("Escape");
    game.Run(2_s);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
    EXPECT_TRUE(game.IsShown("UIPanelGameShop"));
    CloseAll();
    game.Tap("keyButton");
    game.Run(1_s);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
    EXPECT_TRUE(game.IsShown("UIPanelGameShop"));
    EXPECT_FALSE(game.IsShown("UIPanelGameShopNew")) << "the shop for real money behind it";
}

TEST_F(StatusBar, OpensTheShopOfTheAmountPressedLast) {
    using enum TutorialType;
    for (TutorialType known : {TutorialMain_PreKey, TutorialMain_PreCash, TutorialMain_PreVivuziv})
        G::Tutorial().GetTutorial(known)->SetCompleted(true);
    struct Case {
        const char* pressed;
        const char* shopInFront;
    };
    // The cases build on each other, since no shop is closed in between except by a case itself.
    // The fifth one takes the front shop away, and the other, still open underneath, must then be
    // in front.
    const Case cases[] = {{"vivuzivButton", "panelGameShopNew/closeButton"},
                          {"vivuzivButton", "panelGameShopNew/closeButton"},  // it stays open
                          {"cashButton", "UIPanelGameShop/buttonClose"},
                          {"vivuzivButton", "panelGameShopNew/closeButton"},
                          {"panelGameShopNew/closeButton", "UIPanelGameShop/buttonClose"},
                          {"keyButton", "UIPanelGameShop/buttonClose"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.pressed);
        game.Tap(c.pressed);
        game.Run(2_s);
        game.Press(c.shopInFront);  // fails when something covers it
        // Leaving the button before the release keeps the press from closing the shop, which the
        // next case needs open.
        game.MovePointer({});
        game.Release();
    }
}

TEST_F(StatusBar, ReportsOnceThatTheShopWasAskedFor) {
    G::Tutorial().GetTutorial(TutorialType::TutorialMain_PreVivuziv)->SetCompleted(true);
    auto byButton = [this] { game.Tap("vivuzivButton"); };
    auto fromElsewhere = [this] { Bar().ShowVivuzivShop(); };
    for (const std::function<void()>& open : {std::function<void()>(byButton), {fromElsewhere}}) {
        // Reading the tracked events also clears them, so only those of the next call are
        // compared.
        TrackedEvents();
        open();
        game.Run(1_s);
        EXPECT_EQ(TrackedEvents(), "VivuzivInfoTapped\n");
        game.Tap("panelGameShopNew/closeButton");
        game.Run(1_s);
    }
}

TEST_F(StatusBar, ClosesTheShopFromWhichTheInventoryIsOpened) {
    G::Tutorial().isTutorialEnabled(false);
    G::Popup()->ShowPanelGameShop(RewardType::Key);
    game.Run(2_s);
    game.Tap("avatarButton");
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("UIPanelInventoryNew"));
    EXPECT_FALSE(game.IsShown("UIPanelGameShop"));
}

TEST_F(StatusBar, ClosesWhatWouldCoverTheStorySoFar) {
    G::Tutorial().isTutorialEnabled(false);
    game.Tap("avatarButton");
    game.Run(2_s);
    game.Tap("UIPanelInventoryNew/buyVivuzivButton");
    game.Run(2_s);
    game.Tap("panelGameShopNew/closeButton");
    game.Run(0.1_s);
    game.Tap("extraButton");
    game.Tap("storyBackgroundButton");
    game.Run(4_s);
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::storyBackground);
    // Neither the inventory nor the shop opened from it may be left over the page.
    EXPECT_FALSE(G::Popup()->IsPopupActive());
}

TEST_F(StatusBar, LiesOverTheShopForGemsAlsoWhenAnotherOneStillCloses) {
    G::Tutorial().isTutorialEnabled(false);
    game.Tap("cashButton");
    game.Run(1_s);
    game.Tap("UIPanelGameShop/buttonClose");
    game.Run(0.2_s);
    game.Tap("vivuzivButton");
    game.Run(1_s);
    game.Tap("keyButton");  // fails when the shop covers it
}

TEST_F(StatusBar, ShowsTheAmountsInAStoryOnlyWhileAShopIsOpen) {
    G::Tutorial().isTutorialEnabled(false);
    // The story state is given to the floating menu directly, without a change of scene.
    G::Popup()->floatingMainMenu->OnChangeState(StateMenu::playDialogue);
    auto openKeys = [this] {
        // Checked before each opening, so the second call also proves that the first round ended
        // with the amounts hidden.
        EXPECT_FALSE(game.IsShown("vivuzivButton"));
        G::Popup()->ShowPanelGameShop(RewardType::Key);
        game.Run(1_s);
    };
    auto tap = [this](const char* button, Seconds pause) {
        game.Tap(button);
        game.Run(pause);
    };
    openKeys();
    tap("vivuzivButton", 1_s);
    tap("panelGameShopNew/closeButton", 1_s);
    tap("UIPanelGameShop/buttonClose", 1_s);

    openKeys();
    tap("UIPanelGameShop/buttonClose", 0.2_s);
    Bar().ShowVivuzivShop();  // while the other still closes
    game.Run(1_s);
    // The end of the first closing must not hide the amounts, since a shop is open again by then.
    EXPECT_TRUE(game.IsShown("vivuzivButton"));
    tap("panelGameShopNew/closeButton", 1_s);
    EXPECT_FALSE(game.IsShown("vivuzivButton"));
}

TEST_F(StatusBar, ShowsThePlayerOnceWhenTheLadderOpensOrClosesUnderAShop) {
    // The lives have two signs, and exactly one may show: (false, true) in the ladder, (true,
    // false) outside it.
    auto shown = [this] { return std::pair(game.IsShown("stockLives"), game.IsShown("stockLivesHO")); };
    for (bool opens : {true, false}) {
        opens ? OpenLadder() : GoToPage(PanelMenuType::main);
        Bar().ShowVivuzivShop();  // while the page changes
        game.Run(1_s);
        game.Tap("panelGameShopNew/closeButton");
        game.Run(1_s);
        EXPECT_EQ(shown(), std::pair(!opens, opens));
    }
}

TEST_F(StatusBar, StaysBelowAGiftThatArrivesInTheShopForGems) {
    Bar().ShowVivuzivShop();
    game.Run(1_s);
    G::Popup()->AddToPriorityPopup("UIPopupContents");
    game.Run(1_s);
    game.Tap("UIPopupContents/buttonClose");  // fails when the shop covers it
}

// It waits until the jukebox has closed.
TEST_F(StatusBar, StaysBelowAQuestionThatComesBeforeAShopHasOpened) {
    G::Tutorial().isTutorialEnabled(false);
    auto answer = [this] { game.Tap("UIPopupConfirmation/buttonCancel"); };
    auto pressBack = [this] { game.Key("Escape"); };
    for (const std::function<void()>& close : {std::function<void()>(answer), {pressBack}}) {
        Bar().UI_PressedMusic();
        game.Run(1_s);
        game.Tap("vivuzivButton");
        game.Run(0.2_s);
        G::Engine()->Quit("Quit the app?");
        game.Run(2_s);
        // Whichever way it is closed, only the question may go: the back key must not reach the
        // shop too.
        close();
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
        EXPECT_TRUE(game.IsShown("panelGameShopNew"));
        CloseAll();
    }
}

TEST_F(StatusBar, StaysBelowAQuestionThatComesWhileAShopCloses) {
    auto openKeys = [] { G::Popup()->ShowPanelGameShop(RewardType::Key); };
    auto openVivuziv = [&] { Bar().ShowVivuzivShop(); };
    auto openOverPopups = [&] { Bar().ShowVivuzivShop(G::Popup()->canvasUI()->object); };
    auto closeKeys = [this] { game.Tap("UIPanelGameShop/buttonClose"); };
    struct Case {
        const char* shops;
        std::vector<std::function<void()>> open;
        const char* close;
    };
    // Each step gets two seconds to finish, so only the last closing is still under way when the
    // question comes. With "both", the shop for keys stays open beneath.
    const Case cases[] = {
        {"keys", {openKeys}, "UIPanelGameShop/buttonClose"},
        {"Vivuziv", {openVivuziv}, "panelGameShopNew/closeButton"},
        {"Vivuziv over popups", {openOverPopups}, "panelGameShopNew/closeButton"},
        {"both", {openKeys, openVivuziv}, "panelGameShopNew/closeButton"},
        {"both over popups", {openKeys, openOverPopups}, "panelGameShopNew/closeButton"},
        {"one after the other", {openKeys, closeKeys, openOverPopups}, "panelGameShopNew/closeButton"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.shops);
        for (const auto& open : c.open) {
            open();
            game.Run(2_s);
        }
        game.Tap(c.close);
        game.Run(0.2_s);
        G::Engine()->Quit("Quit the app?");
        game.Run(2_s);
        // Among siblings the one with the higher index lies in front, so the question must come
        // after the floating menu.
        EXPECT_GT(game.Find("UIPopupConfirmation")->SiblingIndex(),
                  G::Popup()->floatingMainMenu->object->SiblingIndex());
        CloseAll();
    }
}

TEST_F(StatusBar, OpensAPanelOnlyWhenTheOneBeforeIsGone) {
    UIPopup &inventory = *Bar().panelInventory, &shop = *Bar().panelGameShopNew, &jukebox = *Bar().panelMusic;
    struct Case {
        const char* name;
        UIPopup &before, &next;
        std::function<void()> press;
    };
    // The panel that one case opens is the one the next case must close, so the order matters:
    // inventory, shop, jukebox, shop.
    const Case cases[] = {
        {"from the inventory to the shop", inventory, shop, [this] { Bar().UI_PressedVivuziv(); }},
        {"from the shop to the music", shop, jukebox, [this] { Bar().UI_PressedMusic(); }},
        {"from the music to the shop", jukebox, shop, [this] { Bar().UI_PressedVivuziv(); }}};
    G::Tutorial().GetTutorial(TutorialType::TutorialMain_PreVivuziv)->SetCompleted(true);
    inventory.Show();
    game.Run(0.1_s);  // it still appears
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        c.press();
        for (int frame = 0; c.before.object->IsActive(); ++frame) {
            // The limit ends the test when the old panel never closes. While that one is active,
            // the next may not be, not even for one frame.
            ASSERT_LT(frame, 600) << "it stays";
            ASSERT_FALSE(c.next.object->IsActive());
            game.Frame();
        }
        game.Run(1_s);
        EXPECT_TRUE(c.next.isActive);
    }
    Bar().UI_PressedMusic();
    game.Run(2_s);
    // The events of the opening are dropped here; closing must add none.
    TrackedEvents();
    Bar().UI_PressedMusic();
    game.Run(1_s);
    EXPECT_FALSE(jukebox.object->IsActive());
    EXPECT_EQ(TrackedEvents(), "") << "it was closed";
}

TEST_F(StatusBar, HidesTheWayOfReadingWhenNobodyTouchesIt) {
    AutoPlayPanel& panel = *Bar().panelDialogueAutoPlay;
    Bar().currencyContainerGO->SetActive(false);
    panel.Show();
    game.Frame();
    game.Tap("buttonAutoPlayOff");
    game.Run(4_s);
    game.Tap("buttonDropDownOff");
    game.Tap("speedFast");
    EXPECT_TRUE(G::Player().IsAutoPlay());
    EXPECT_EQ(G::Player().AutoPlaySpeed(), 2);
    EXPECT_EQ(game.TextOf("textAutoPlayOn"), "Fast");
    // Six seconds count from the last touch: after 5.9 s the panel is still there, though the
    // first tap was 9.9 s ago, and after 6.1 s it is gone.
    game.Run(5.9_s);
    EXPECT_TRUE(panel.IsShown());
    game.Run(0.2_s);
    EXPECT_FALSE(panel.IsShown());
}

TEST(ValueBar, ShowsHowMuchThereCanBe) {
    struct Case {
        StatusBarType type;
        const char* shown;
        bool canAdd;
    };
    // The maximum of 5 is set for each type, but money shows the bare 3. Experience is the one
    // without a button to add more.
    for (Case c : {Case{StatusBarType::exp, "3/5", false},
                   {StatusBarType::energy, "3/5", true},
                   {StatusBarType::money, "3", true}}) {
        TestGame game;
        game.Load("valueBar");
        auto& bar = game.Get<UIStatusBar>("valueBar");
        bar.type = c.type;
        bar.SetValueMax(5);
        bar.SetValue(3);
        game.Frame();
        EXPECT_EQ(game.TextOf("valueBar"), c.shown);
        EXPECT_EQ(game.IsShown("buttonAdd"), c.canAdd);
    }
}
