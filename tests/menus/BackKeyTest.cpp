#include <gtest/gtest.h>

#include "core/engine/EventQueueEngine.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupBanner.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/assets/Resources.h"
#include "support/ShopGame.h"

namespace {

class PopupToAnswer : public UIPopup {
public:
    CLASS(PopupToAnswer, UIPopup)
    void OnBackKey() override {}
};
REGISTER_CLASS(PopupToAnswer)

struct OpenScreen : RefTarget {
    void Close() { ++closed; }
    int closed = 0;
};

// A screen that the back key leaves, below whatever a test opens.
struct BackKeyTest : testing::Test {
    BackKeyTest() {
        G::UI()->UpdateAndroidBackButton([this] { ++timesLeft; });
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
    }

    UIPopup& Open(const std::string& name) {
        G::Popup()->AddToPriorityPopup(name);
        game.Run(1_s);
        EXPECT_TRUE(game.IsShown(name));
        return game.Get<UIPopup>(name);
    }
    // Without a template of its own.
    UIPopup& OpenPlain(const std::string& name) {
        std::vector<std::string> unboundFields;
        templates.push_back(
            Template::Read(R"({ "template": "popup", ")" + name + R"(": {} })", name, &unboundFields));
        G::Popup()->Queue().popupPrefabs.push_back(templates.back()->Root()->GetComponent<UIPopup>());
        return Open(name);
    }
    void PressBack() {
        game.Key("Escape");
        game.Run(1_s);
    }

    ShopGame game;
    std::vector<std::shared_ptr<Template>> templates;
    int timesLeft = 0;
};

}  // namespace

TEST(BackKey, ClosesWhatWasOpenedLast) {
    TestGame game;
    OpenScreen scene, lower, upper;
    G::UI()->UpdateAndroidBackButton({&scene, &OpenScreen::Close});
    for (OpenScreen* screen : {&lower, &upper, &lower})
        G::UI()->AddAndroidQueue({screen, &OpenScreen::Close});

    game.Key("Escape");
    game.Key("Escape");  // still there until it has gone by itself
    EXPECT_EQ(lower.closed, 2);
    G::UI()->RemoveAndroidQueue({&lower, &OpenScreen::Close});
    game.Key("Escape");
    EXPECT_EQ(upper.closed, 1);
    EXPECT_EQ(scene.closed, 0);

    upper.EndReferences();  // as when its scene closes under it
    game.Key("Escape");
    EXPECT_EQ(scene.closed, 1);
    EXPECT_EQ(lower.closed + upper.closed, 3);
}

// Wherever the player has been before. The page that was closed last would show home anew, and with it the
// offers that were just closed.
TEST(BackKey, LeadsHomeFromWhatHomeOpensAndNoFurther) {
    PlayerGame game;
    game.StartAtHome();
    GoToPage(PanelMenuType::episode);
    game.Run(1_s);
    game.Tap("buttonChapters");
    game.Run(1_s);
    GoToPage(PanelMenuType::main);
    game.Run(1_s);
    for (PanelMenuType page : {PanelMenuType::quiz, PanelMenuType::chapter}) {
        SCOPED_TRACE(EnumName(page));
        GoToPage(page);
        game.Run(1_s);
        game.Key("Escape");
        game.Run(1_s);
        ASSERT_TRUE(game.IsShown("pageMain"));
        EXPECT_FALSE(G::UI()->backButtonAction.IsCallable());
    }
}

TEST_F(BackKeyTest, ClosesEveryPopupBeforeTheScreenBelow) {
    auto expectToClose = [this](UIPopup& popup) {
        SCOPED_TRACE(popup.ClassName());
        timesLeft = 0;
        PressBack();
        game.Run(4_s);  // gifts are collected first
        EXPECT_FALSE(popup.object->IsActive());
        EXPECT_EQ(timesLeft, 0);
        PressBack();
        EXPECT_EQ(timesLeft, 1);
    };
    for (const std::string& path : Resources::List("Template", "Popups")) {
        std::shared_ptr<Template> source = Template::Load(path);
        if (source->Root()->GetComponent<UIPopupBanner>()) continue;  // they never hold up the player
        if (path.ends_with("UIPopupDailyOffer")) continue;            // there is no offer in this game
        if (path.ends_with("UIPopupReturnReward")) continue;          // it lets the key through
        if (path.ends_with("UIPopupChestRewards")) continue;          // no chest waits
        expectToClose(Open(path.substr(path.rfind('/') + 1)));
    }
    expectToClose(OpenPlain("UIPopup"));
}

TEST_F(BackKeyTest, ClosesPopupsFromTheTopDown) {
    UIPopup& lower = OpenPlain("UIPopup");
    UIPopup& upper = Open("UIPopupConfirmation");
    PressBack();
    EXPECT_FALSE(upper.object->IsActive());
    EXPECT_TRUE(lower.isActive);
    PressBack();
    EXPECT_FALSE(lower.object->IsActive());
    EXPECT_EQ(timesLeft, 0);
}

// Questions lie above it, so nobody has seen it yet.
TEST_F(BackKeyTest, AnswersAQuestionBeforeItClosesWhatCameMeanwhile) {
    UIPopup& question = Open("UIPopupConfirmation");
    UIPopup& gift = OpenPlain("UIPopup");
    PressBack();
    EXPECT_FALSE(question.object->IsActive());
    EXPECT_TRUE(gift.isActive);
    PressBack();
    EXPECT_FALSE(gift.object->IsActive());
    EXPECT_EQ(timesLeft, 0);
}

TEST_F(BackKeyTest, DoesNotGetPastAPopupThatMustBeAnswered) {
    UIPopup& popup = OpenPlain("PopupToAnswer");
    PressBack();
    EXPECT_TRUE(popup.isActive);
    EXPECT_EQ(timesLeft, 0);
}

TEST_F(BackKeyTest, GetsPastTheReturnReward) {
    UIPopup& popup = Open("UIPopupReturnReward");
    PressBack();
    EXPECT_TRUE(popup.isActive);
    EXPECT_EQ(timesLeft, 1);
}

TEST_F(BackKeyTest, ReachesOnlyWhatLiesAboveTheLoadingOverlay) {
    UIPopup& popup = OpenPlain("UIPopup");
    G::Popup()->Overlay().ShowLoading();
    for (double pause : {0.1, 1.0}) {  // while it comes, and when it is there
        game.Run(Seconds(pause));
        PressBack();
        EXPECT_TRUE(popup.isActive) << pause;
    }
    UIPopup& notice = Open("UIPopupConfirmation");
    PressBack();
    EXPECT_FALSE(notice.object->IsActive());
    EXPECT_TRUE(popup.isActive);

    G::Popup()->Overlay().HideLoading();
    game.Run(1_s);
    PressBack();
    EXPECT_FALSE(popup.object->IsActive());
    EXPECT_EQ(timesLeft, 0);
}

TEST_F(BackKeyTest, ClosesTheSmallMenuBeforeTheScreenBelow) {
    game.ShowFloatingMenu();
    game.Tap("extraButton");
    ASSERT_TRUE(game.IsShown("extraGO"));
    PressBack();
    EXPECT_FALSE(game.IsShown("extraGO"));
    EXPECT_EQ(timesLeft, 0);
    PressBack();
    EXPECT_EQ(timesLeft, 1);
}

// Who leaves during a sign-in would play on in a game that is about to be replaced.
TEST_F(BackKeyTest, LeavesNothingBehindTheBusyIndicator) {
    G::Popup()->ShowFloatingMainMenu();
    game.Run(1_s);
    G::EventQueue().CallEvent("OnProgressStart");
    game.Run(1_s);
    PressBack();
    EXPECT_EQ(timesLeft, 0);
    UIPopup& notice = Open("UIPopupConfirmation");
    PressBack();
    EXPECT_FALSE(notice.object->IsActive());

    G::EventQueue().CallEvent("OnProgressFinish");
    game.Run(1_s);
    PressBack();
    EXPECT_EQ(timesLeft, 1);
}
