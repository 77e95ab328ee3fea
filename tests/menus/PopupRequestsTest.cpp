/*
 * Calls the popup manager's ready-made requests and checks what comes of them: the texts filled
 * with names, prices and currencies, the purchase that a confirmed offer makes, and the events
 * tracked for invitations. The overlay tests look at the object tree instead, to see that a timer
 * or menu is reused, moved or made again. Tests that read texts from a bare TestGame first set up
 * the localization tables, while PlayerGame is started as a whole.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"
#include "ui/localization/TableLocalizationManager.h"

TEST(PopupRequests, FillTheirTexts) {
    struct Case {
        const char* text;
        std::function<void(UIPopupManager&)> ask;
    };
    const Case cases[] = {
        {"Lamp: that will be 1 of your gems. Is it a deal?",
         [](auto& popup) { popup.ShowConfirmationBuyItem("Lamp", 1, CurrencyType::Vivuziv, {}); }},
        // Nothing costs lives, but they have a singular of their own.
        {"Lamp: that will be 1 of your life. Is it a deal?",
         [](auto& popup) { popup.ShowConfirmationBuyItem("Lamp", 1, CurrencyType::Life, {}); }},
        {"Lamp: that will be 2.5 of your lives. Is it a deal?",
         [](auto& popup) { popup.ShowConfirmationBuyItem("Lamp", 2.5, CurrencyType::Life, {}); }},
        {"You need more gems for this.", [](auto& popup) { popup.ShowBuyItemError(CurrencyType::Vivuziv); }},
    };
    for (const Case& c : cases) {
        // A new game for each case, so that no popup of the case before is still open when the
        // text is read.
        TestGame game;
        G::TableLocalization()->Init();
        c.ask(*G::Popup());
        game.Run(2_s);
        EXPECT_EQ(game.TextOf("textDescription"), c.text);
    }
}

TEST(PopupRequests, OfferAChapterForVivuzivWhenPlatinumKeysAreShort) {
    PlayerGame game;
    game.StartAll();
    Chapter* chapter = &game.BonusChapter();
    // Fixes the price that the offer names and OK takes. The 2,000 added below cover these 1,500.
    FindRow(G::GameDB().DB->ChapterUnlockPrices, &ChapterUnlockPriceDB::ChapterId, chapter->ID(),
            &ChapterUnlockPriceDB::CurrencyType, CurrencyType::Vivuziv)
        ->Price = 1500;
    G::Player().AddCurrencyValue(CurrencyType::Vivuziv, 2000);
    G::Player().AddCurrencyValue(CurrencyType::PlatinumKey, -1);
    double before = G::Player().VivUziv();

    // False, as the platinum keys don't suffice. The chapter stays locked until the offer that
    // follows is accepted.
    EXPECT_FALSE(G::Chapter().UnlockChapter(chapter, CurrencyType::PlatinumKey, false));
    game.Run(3_s);
    EXPECT_EQ(game.TextOf("textDescription"),
              "You have too few platinum keys. The lock also takes 1,500 of your gems. Open the chapter?");
    game.Tap("buttonOK");
    EXPECT_TRUE(G::Data().UserData->GetChapterSave(chapter->ID())->Unlocked);
    EXPECT_EQ(before - G::Player().VivUziv(), 1500);
}

TEST(PopupRequests, HandTheArgumentsOfABannerOnAsOne) {
    TestGame game;
    G::TableLocalization()->Init();
    // The inner braces make one list of the three values, which travels as a single argument and
    // is spread only when the entry is filled in.
    G::Popup()->ShowNotificationBanner("String-UI-Popup", "UIPopupConfirmation_BuyItem", {"Lamp", 5, "Keys"});
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("bannerText"), "Lamp: that will be 5 of your Keys. Is it a deal?");
}

TEST(PopupRequests, CountAnInvitationOnceAnInstall) {
    TestGame game;
    auto shard = std::make_shared<ShardDB>();
    shard->FileName = "shard7";
    // The second round asks for the same three popups again, but each event may appear only once
    // in the list below.
    for (int time = 0; time < 2; ++time) {
        G::Popup()->ShowPlayShardPopup(shard);
        G::Popup()->ShowFacebookLikePopup({});
        G::Popup()->ShowLoginPopup({});
    }
    EXPECT_EQ(TrackedEvents(),
              "funnel__shard7_shown\nfunnel__facebooklike_shown\nfunnel__login_popup_shown\n");
}

TEST(Overlays, AreMadeOnceAndAgainWhenTheyWentWithTheirScene) {
    TestGame game;
    for (const char* scene : {"first", "second"}) {
        SceneObject* page = game.Make(R"({"children": [{"name": "left"}, {"name": "right"}]})");
        G::Popup()->ShowUnlimitedRewardTimer(page->Find("left"));
        // The timer made for the left side moves to the right one instead of being made twice. The
        // call without a parent leaves it there.
        G::Popup()->ShowUnlimitedRewardTimer(page->Find("right"));
        G::Popup()->ShowUnlimitedRewardTimer();
        EXPECT_EQ(page->Find("left")->ChildCount(), 0) << scene;
        EXPECT_EQ(page->Find("right")->ChildCount(), 1) << scene;
        // Takes the timer along, so the second round works only if the manager notices that and
        // makes a new one.
        page->Destroy();
    }
    // Both pages are gone, so there is neither a timer nor a place for one; the call only has to
    // return.
    G::Popup()->ShowUnlimitedRewardTimer();  // a level has ended, and there is no home page yet
}

TEST(Overlays, LeaveTheFloatingMenuBelowAllPopupsButTheFirst) {
    TestGame game;
    G::Popup()->ShowNotifcationBanner("Hello", 1);
    G::Popup()->ShowFeedbackPopup("Hello", 1);
    for (int time = 0; time < 2; ++time) G::Popup()->ShowFloatingMainMenu();
    // Two popups were there first, so index 1 puts the menu above one and below the other. Three
    // children in all show that the second call made no second menu.
    EXPECT_EQ(G::Popup()->floatingMainMenu->object->SiblingIndex(), 1);
    EXPECT_EQ(G::Popup()->canvasUI()->object->ChildCount(), 3);
}
