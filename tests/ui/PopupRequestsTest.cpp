/*
 * Asks the popup manager for popups, banners and overlays, and checks the resulting texts, logged
 * events and places in the object tree. The string tables must be initialised before a text is
 * asked for. The overlay tests repeat their requests, because an overlay should exist once, yet be
 * made again after the scene or page that held it is gone.
 */
#include <gtest/gtest.h>

#include "core/engine/G.h"
#include "core/records/db/StoryRows.h"
#include "platform/services/Services.h"
#include "platform/services/StandIn.h"
#include "support/TestGame.h"
#include "ui/framework/UIManager.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/menus/UIPanelFloatingMainMenu.h"
#include "ui/popups/UIPopupManager.h"

TEST(PopupRequests, FillTheirTexts) {
    struct Case {
        const char* text;
        std::function<void(UIPopupManager&)> ask;
    };
    // The first two cases differ in the amount alone: 1 takes the singular and 2.5 the plural. The
    // last shows that 1500 is written with a separator.
    const Case cases[] = {
        {"Lamp for 1 Life. Is it a deal?",
         [](auto& popup) { popup.ShowConfirmationBuyItem("Lamp", 1, CurrencyType::Life, {}); }},
        {"Lamp for 2.5 Lives. Is it a deal?",
         [](auto& popup) { popup.ShowConfirmationBuyItem("Lamp", 2.5, CurrencyType::Life, {}); }},
        {"Your purse holds too little for this. What it lacks: Vivuziv.",
         [](auto& popup) { popup.ShowBuyItemError(CurrencyType::Vivuziv); }},
        {"You have too few platinum keys. The lock also takes 1,500 Vivuziv. Open the chapter?",
         [](auto& popup) { popup.ShowNotEnougPlatinumKeyPopup(1500, {}); }},
    };
    for (const Case& c : cases) {
        // A new game for each case leaves only one popup whose description can be found.
        TestGame game;
        G::TableLocalization()->Init();
        c.ask(*G::Popup());
        game.Run(2_s);
        EXPECT_EQ(game.TextOf("textDescription"), c.text);
    }
}

TEST(PopupRequests, HandTheArgumentsOfABannerOnAsOne) {
    TestGame game;
    G::TableLocalization()->Init();
    // Texts and a number travel in one list, and each must still reach its own gap in the
    // sentence.
    G::Popup()->ShowNotificationBanner("String-UI-Popup", "UIPopupConfirmation_BuyItem", {"Lamp", 5, "Keys"});
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("bannerText"), "Lamp for 5 Keys. Is it a deal?");
}

TEST(PopupRequests, CountAnInvitationOnceAnInstall) {
    TestGame game;
    auto shard = std::make_shared<ShardDB>();
    shard->FileName = "shard7";
    // The errors are expected in both rounds, since the popups are requested again. The events are
    // not: the second round must add none to the three of the first.
    for (int time = 0; time < 2; ++time) {
        for (const char* popup : {"UIPopupPlayShard", "UIPopupFacebookLike", "UIPopupLogin"})
            game.ExpectError(popup);
        G::Popup()->ShowPlayShardPopup(shard);
        G::Popup()->ShowFacebookLikePopup({});
        G::Popup()->ShowLoginPopup({});
    }
    std::string events;
    // The analytics service keeps its calls in order, and the first argument of LogEvent is the
    // name of the event.
    for (const StandIn::Call& call : StandIn::Of(Services::Analytics()).Calls())
        if (call.method == "LogEvent") events += call.arguments.at(0).ToText() + " ";
    EXPECT_EQ(events, "funnel__shard7_shown funnel__facebooklike_shown funnel__login_popup_shown ");
}

TEST(Overlays, AreMadeOnceAndAgainWhenTheyWentWithTheirScene) {
    TestGame game;
    SceneObject* source = game.Make(R"({"name": "timer", "active": false, "UnlimitedRewardTimer": {}})");
    G::UI()->prefabUnlimitedRewardTimer = source;
    for (const char* scene : {"first", "second"}) {
        SceneObject* page = game.Make(R"({"children": [{"name": "left"}, {"name": "right"}]})");
        // One timer serves all three calls: it goes to the left, moves to the right, and stays
        // there when no parent is given.
        G::Popup()->ShowUnlimitedRewardTimer(page->Find("left"));
        G::Popup()->ShowUnlimitedRewardTimer(page->Find("right"));
        G::Popup()->ShowUnlimitedRewardTimer();
        EXPECT_EQ(page->Find("left")->ChildCount(), 0) << scene;
        EXPECT_EQ(page->Find("right")->ChildCount(), 1) << scene;
        // The timer goes with the page. The next round has to notice this and make a new one
        // instead of using the destroyed object.
        page->Destroy();
    }
    G::Popup()->ShowUnlimitedRewardTimer();  // a level has ended, and there is no home page yet
}

TEST(Overlays, LeaveTheFloatingMenuBelowAllPopupsButTheFirst) {
    TestGame game;
    G::Popup()->ShowNotifcationBanner("Hello", 1);
    G::Popup()->ShowFeedbackPopup("Hello", 1);
    // The second request must not add another menu: banner, feedback popup and menu make three
    // children. Index 1 puts the menu above the first and below the other, though it came last.
    for (int time = 0; time < 2; ++time) G::Popup()->ShowFloatingMainMenu();
    EXPECT_EQ(G::Popup()->floatingMainMenu->object->SiblingIndex(), 1);
    EXPECT_EQ(G::Popup()->canvasUI()->object->ChildCount(), 3);
}
