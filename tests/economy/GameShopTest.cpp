/*
 * The shop is played through from the outside: lists are opened, prices tapped, questions
 * answered, and the balance shows what was really sold. The fixture starts with 100 Vivuziv, and
 * goods for keys or money are paid from it, while packs of a bundle go through a faked store for
 * real money. A second concern is what lies on top of what, as the status bar, popups and shop
 * panels share one screen and must leave each other's buttons in reach. Openings and closings take
 * time, so most steps are followed by a short run.
 */
#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "characters/inventory/UIPanelInventory.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/UIPanelGameItemBundle.h"
#include "economy/shop/UIPanelGameShop.h"
#include "economy/shop/UIPopupConfirmationBuyItem.h"
#include "economy/shop/UIPopupGameItemBundlePack.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/services/FakeService.h"
#include "platform/services/Services.h"
#include "platform/text/DeviceClock.h"
#include "saves/SaveDataManager.h"
#include "support/ShopGame.h"

namespace {

class GameShop : public testing::Test {
protected:
    // UI is called for its effect alone, before the first currency arrives. The balances expected
    // below count down from these 100.
    GameShop() {
        G::UI();
        G::Player().AddCurrencyValue(CurrencyType::Vivuziv, 100);
        game.Run(0.5_s);
    }
    void Open(RewardType type) {
        G::Popup()->ShowPanelGameShop(type);
        game.Run(2_s);
    }
    // Shows the first bundle and opens its first pack, which leads to the popup with the
    // buyButton.
    void OpenStarterKit() {
        G::Popup()->panelGameItemBundle()->Show(G::GameItemBundle().listGameItemBundle.at(0).get());
        game.Run(1_s);
        game.Tap("GameShopItem 0/buttonPrice");
        game.Run(1_s);
    }
    // Presses the button but lets go elsewhere, so that reach is tested without a click that would
    // open another shop.
    void ExpectVivuzivInReach() {
        game.Press("panelStatus/vivuzivButton");  // fails when something covers it
        game.MovePointer({5, 500});
        game.Release();
    }
    // Of the cards that are shown, in their order.
    std::string Names() const {
        // A semicolon follows each name, so a comparison with the whole text also rules out
        // further cards.
        std::string names;
        for (const auto* card :
             G::Popup()->Popup<UIPanelGameShop>()->object->GetComponentsInChildren<UIGameShopItem>())
            names += card->gameItem->Name() + ";";
        return names;
    }
    static std::string Balances() {
        const PlayerManager& player = G::Player();
        return Format("{0} Vivuziv, {1} keys, {2} money", player.VivUziv(), player.Key(), player.Money());
    }

    ShopGame game;
};

}  // namespace

TEST_F(GameShop, ChangesItsListWhenAnotherAmountIsPressed) {
    struct Case {
        RewardType type;
        const char *title, *first;
        bool showsKeyTimer;
    };
    const Case cases[] = {
        {RewardType::Money, "Coins", "Coins for Gems;Mislaid Purse;Pirate's Deposit;",
         false},  // those for real money are sold elsewhere
        {RewardType::Key, "Gold keys", "Gold Key;Ring of Keys;", true},
        {RewardType::Key, "Gold keys", "Gold Key;Ring of Keys;", true},
        {RewardType::PlatinumKey, "Platinum keys", "Platinum Key;", false},
    };
    // The panel is not closed between the cases: the list has to change in place, and asking for
    // the keys a second time must leave them as they are.
    for (const Case& c : cases) {
        Open(c.type);
        EXPECT_EQ(game.TextOf("UIPanelGameShop/textTitle"), c.title);
        EXPECT_TRUE(Names().starts_with(c.first)) << Names();
        EXPECT_EQ(Names().find("Stack of Coins"), std::string::npos) << "sold for real money, elsewhere";
        EXPECT_EQ(game.IsShown("timerKeyGO"), c.showsKeyTimer) << c.first;
    }
    game.Tap("UIPanelGameShop/buttonClose");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPanelGameShop"));
    // The panel comes back with the type it had when it was closed, so "nothing new" must not end
    // in an empty list.
    Open(RewardType::PlatinumKey);
    EXPECT_EQ(Names(), "Platinum Key;") << "the list that it showed last";
}

TEST_F(GameShop, AsksOnceAndSellsOneForEachPress) {
    Open(RewardType::Key);
    game.Tap("buttonPrice");
    // Falls on the same button while the question is on its way, and must neither sell nor ask a
    // second time.
    game.TapAt(*game.Find("buttonPrice"));
    game.Run(1_s);
    EXPECT_EQ(Balances(), "100 Vivuziv, 0 keys, 0 money") << "it asks first";
    EXPECT_EQ(game.TextOf("buttonBuy"), "Buy for 1");
    // Turns the question off for keys alone, as the tap on coins at the end of this test shows.
    game.Tap("toggleDisableConfirmation");
    SceneObject* buy = game.Find("buttonBuy");
    // Twenty-five presses on one answer may sell one key: 100 becomes 99.
    for (int i = 0; i < 25; ++i) game.TapAt(*buy);  // also while it fades
    EXPECT_EQ(Balances(), "99 Vivuziv, 1 keys, 0 money");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupConfirmationBuyItem"));

    game.Tap("buttonPrice");  // not asked again
    game.Tap("buttonPrice");  // a double tap
    // The pause tells a new wish from a double tap. The two presses above sold one key, and the
    // press after this sells another.
    game.Run(1_s);
    EXPECT_EQ(Balances(), "98 Vivuziv, 2 keys, 0 money");
    game.Tap("buttonPrice");
    game.Run(1_s);
    EXPECT_EQ(Balances(), "97 Vivuziv, 3 keys, 0 money");

    Open(RewardType::Money);
    game.Tap("buttonPrice");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("UIPopupConfirmationBuyItem")) << "other things are still asked for";
}

TEST_F(GameShop, SellsWhatItHasAskedAbout) {
    Open(RewardType::Key);
    SceneObject *key = game.Find("GameShopItem 0/buttonPrice"),
                *ring = game.Find("GameShopItem 1/buttonPrice");
    G::Popup()->Queue().OnChangeStateFinished(StateMenu::home);  // popups wait a moment then
    game.TapAt(*key);
    game.Run(0.5_s);
    // The question about the key is still waiting in the queue. This tap on the ring must not
    // change what is asked or what is then sold: one key for 1.
    game.TapAt(*ring);
    game.Run(2_s);
    ASSERT_EQ(game.TextOf("buttonBuy"), "Buy for 1");
    game.Tap("buttonBuy");
    game.Run(0.1_s);
    EXPECT_EQ(Balances(), "99 Vivuziv, 1 keys, 0 money");
}

TEST_F(GameShop, SellsNothingWhileItsListChanges) {
    // With the question switched off, a stray tap would sell at once and show in the balance.
    G::Save().SetInteger("disable_popup_buy_Key", 1);
    Open(RewardType::Key);
    SceneObject* price = game.Find("buttonPrice");
    G::Popup()->ShowPanelGameShop(RewardType::Money);
    // Long enough for the change of lists to begin, too short for it to be over.
    game.Run(0.2_s);
    game.TapAt(*price);
    game.Run(1_s);
    EXPECT_EQ(Balances(), "100 Vivuziv, 0 keys, 0 money");
}

// At the last second a discount still holds, though its countdown is over.
TEST_F(GameShop, ShowsADiscountToItsEnd) {
    game.SetDate("20260131 23:59:57");
    // Puts the clock between two whole seconds, so that the time left has a fraction to hide.
    DeviceClock::Advance(TimeSpan::FromSeconds(0.4));
    Open(RewardType::Money);
    EXPECT_EQ(game.TextOf("textDurationValue"), "00:00:01") << "without a fraction";
    EXPECT_EQ(game.TextOf("priceLabel"), "4");
    EXPECT_TRUE(game.IsShown("imageRibbon"));
    game.SetDate("20260131 23:59:59");
    // Stays within the last second of the day, where the lower price and the ribbon must still be
    // there.
    game.Run(0.9_s);
    EXPECT_EQ(game.TextOf("priceLabel"), "4");
    game.SetDate("20260201 00:00:00");
    // A little over a second, in which the card has to notice by itself that the offer has ended.
    game.Run(1.1_s);
    EXPECT_EQ(game.TextOf("priceLabel"), "5");
    EXPECT_FALSE(game.IsShown("imageRibbon"));
}

TEST_F(GameShop, ChargesWhatTheQuestionSays) {
    GameItem* coins = G::GameItem().GetGameItem(12);
    G::Popup()->ShowConfirmationBuyItem(coins, {});
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("buttonBuy"), "Buy for 4");
    // The open question works on this same item, so its text has to follow the price within a
    // frame instead of keeping the one it opened with.
    coins->GameItemDiscounts.clear();  // it has ended meanwhile
    game.Frame();
    EXPECT_EQ(game.TextOf("buttonBuy"), "Buy for 5");
}

// ---- The status bar above it

// Too little of it: the way to the shop leads past whatever is open.
TEST_F(GameShop, ShowsTheVivuzivRiseWhereverItIsBought) {
    G::Popup()->ShowFloatingMainMenu();
    G::Popup()->ShowVivuzivShopPopup();
    game.Run(1_s);
    // Opens the other shop panel while the popup is still up. Afterwards they are closed from the
    // top down, and each close button must be free when its turn comes.
    G::StatusBar()->ShowVivuzivShop(G::Popup()->canvasUI()->object);
    game.Run(1_s);
    ExpectVivuzivInReach();
    game.Tap("panelGameShopNew/closeButton");
    game.Run(1_s);
    game.Tap("UIPopupVivuzivShop/buttonClose");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupVivuzivShop"));
}

TEST_F(GameShop, OpensOverTheWindowFromWhichItIsAskedFor) {
    G::Popup()->ShowFloatingMainMenu();
    G::Popup()->AddToPriorityPopup("UIPopupContents");
    game.Run(1_s);
    G::Popup()->ShowVivuzivShopPopup();
    game.Run(1_s);
    // The way leads from the window through a popup to the shop, and closing the shop must bring
    // the window back.
    game.Tap("UIPopupVivuzivShop/gameShopButton");
    game.Run(2_s);
    game.Tap("panelGameShopNew/closeButton");  // fails when something covers it
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("UIPopupContents"));
    // A higher sibling index lies further up, so the menu has to end below the window again.
    EXPECT_GT(game.Find("UIPopupContents")->SiblingIndex(),
              G::Popup()->floatingMainMenu->object->SiblingIndex());
}

// It waits for the locker to close, and the player has gone on before that.
TEST_F(GameShop, OpensOverPopupsThatCameAfterItWasAskedForInVain) {
    G::Popup()->ShowFloatingMainMenu();
    auto ask = [] { G::StatusBar()->ShowVivuzivShop(G::Popup()->canvasUI()->object); };
    G::StatusBar()->panelInventory->Show();
    game.Run(1_s);
    // Asked for while the locker is open, so nothing comes of it yet.
    ask();
    G::StatusBar()->Reset();
    G::Popup()->ShowVivuzivShopPopup();
    game.Run(1_s);
    // The second request must count from now and put the shop above the popup that has appeared
    // since the first.
    ask();
    game.Run(1_s);
    game.Tap("panelGameShopNew/closeButton");  // fails when something covers it
}

TEST_F(GameShop, LeadsFromTheOffersToTheKeyThatIsPressed) {
    struct Case {
        const char *pressed, *goods;
    };
    const Case cases[] = {{"vivuzivButton", "Porter's Starter Kit;Searcher's Bag;"},  // they stay
                          {"keyButton", "Gold Key;Ring of Keys;"},
                          {"platinumKeyButton", "Platinum Key;"}};
    G::Popup()->ShowFloatingMainMenu();
    UIPanelGameShopNew& offers = *G::StatusBar()->panelGameShopNew;
    for (const Case& c : cases) {
        // Each case begins from the offers, since the key buttons lead away from them.
        offers.ShowNonStandard();
        game.Run(1_s);
        game.Tap(c.pressed);
        game.Run(2_s);
        std::string goods;
        for (const auto* card : offers.object->GetComponentsInChildren<GameShopItem>())
            if (card->object->IsActive()) goods += card->Item()->Name() + ";";
        // Without an active card among the offers, the player has been led to the other panel, and
        // its list is read instead. Names is not called otherwise, so that panel need not exist in
        // the first case.
        EXPECT_EQ(goods.empty() ? Names() : goods, c.goods) << c.pressed;
        offers.Hide();
        game.Run(1_s);
    }
}

TEST_F(GameShop, KeepsTheAmountsInReachWhenTheSameIsPressedAgain) {
    G::Popup()->ShowFloatingMainMenu();
    // Asks for the keys twice in a row and then for something else, with the panel open all the
    // while.
    for (RewardType type : {RewardType::Key, RewardType::Key, RewardType::Money}) {
        Open(type);
        ExpectVivuzivInReach();
    }
}

TEST_F(GameShop, LeavesThePopupBelowItInReach) {
    G::Popup()->ShowFloatingMainMenu();
    G::Popup()->ShowVivuzivShopPopup();
    ASSERT_TRUE(game.Opens("UIPopupVivuzivShop"));
    game.Run(1_s);
    Open(RewardType::Key);
    // The status bar must be above both the popup and the shop for this to work.
    ExpectVivuzivInReach();
    game.Tap("UIPanelGameShop/buttonClose");
    game.Run(1_s);
    // Once the shop is gone the menu has to sink back below the popup, or it would cover it.
    EXPECT_LT(G::Popup()->floatingMainMenu->object->SiblingIndex(),
              game.Find("UIPopupVivuzivShop")->SiblingIndex());
}

// ---- Offers

TEST_F(GameShop, OffersABundleOnceARunAndNeverToWhoHasHadEnough) {
    GameItemBundle* bundle = G::GameItemBundle().listGameItemBundle.at(0).get();
    // Asking is itself an offer: a bundle that appears here has used up its one showing for this
    // run.
    auto isOffered = [&] {
        G::UI()->ShowGameItemBundle(bundle);
        game.Run(0.5_s);
        return game.IsShown("UIPanelGameItemBundle");
    };
    EXPECT_FALSE(isOffered()) << "no chapter is finished";
    // Set by hand in place of finishing a chapter.
    bundle->isMeetRequirement = true;
    ASSERT_TRUE(isOffered());
    game.Tap("toggleDisable");
    game.Key("Escape");
    game.Run(0.5_s);
    EXPECT_FALSE(isOffered());
    // Lifts the limit of one showing, so what still keeps the bundle away is the player's own
    // choice from the toggle, which is saved.
    G::Popup()->panelGameItemBundle()->isDisplayedOnce = false;  // the next run
    EXPECT_FALSE(isOffered());
    G::Save().SetInteger("disable_game_item_bundle_panel_", 0);
    EXPECT_TRUE(isOffered());
}

TEST_F(GameShop, OpensOnlyWhatBelongsToTheBundle) {
    G::Popup()->panelGameItemBundle()->Show(G::GameItemBundle().listGameItemBundle.at(0).get());
    game.Run(1_s);
    // The cards are counted from 0, so this is the third one; it belongs to the goods beside the
    // bundle and must not open the popup for packs.
    game.Tap("GameShopItem 2/buttonPrice");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupGameItemBundlePack")) << "gems are sold beside it";
    game.Tap("GameShopItem 1/buttonPrice");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("UIPopupGameItemBundlePack"));
}

TEST_F(GameShop, SellsAPackOfTheBundleOnce) {
    FakeService& store = FakeService::Of(Services::Store());
    G::Popup()->ShowFloatingMainMenu();
    OpenStarterKit();
    EXPECT_EQ(game.TextOf("buyButton"), "£1.99");
    EXPECT_EQ(game.TextOf("Panel Reward Pack 1/textHeader"), "coins");

    // The answer is laid out before the tap that asks for it. A cancelled purchase has to take the
    // loading sign away and leave the button usable.
    store.Next("Buy", ServiceResult::Cancelled());
    game.Tap("buyButton");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("panelLoadingSG"));
    store.Next("Buy", {}, 60_s);  // the store thinks
    game.Tap("buyButton");
    EXPECT_TRUE(game.IsShown("panelLoadingSG"));
    // The loading sign should catch this tap. Were it to get through, the popup would be gone ten
    // seconds later.
    game.TapAt(*game.Find("UIPopupGameItemBundlePack/buttonClose"));
    game.Run(10_s);
    EXPECT_TRUE(game.IsShown("UIPopupGameItemBundlePack")) << "the sign lies above it";
    game.Run(10_s);
    EXPECT_FALSE(game.IsShown("panelLoadingSG")) << "for ever";
    // About 20 of the store's 60 seconds have passed and the purchase is still open. This tap must
    // not start another one: the count stays at 2, the cancelled one and the slow one.
    game.Tap("buyButton");
    // Brings the time to about 65 seconds, past the late answer, which must still deliver the pack
    // although the sign has gone.
    game.Run(45_s);
    EXPECT_EQ(store.Count("Buy"), 2);
    EXPECT_EQ(game.TextOf("buyButton"), "Yours");
    EXPECT_FALSE(game.Get<Button>("buyButton").interactable);
    EXPECT_EQ(game.TextOf("GameShopItem 0/priceLabel"), "Yours") << "it is sold once";
    // The 100 from the fixture and 15 from the pack.
    EXPECT_EQ(G::Player().VivUziv(), 115);
    EXPECT_EQ(G::BoosterManager().GetBooster(BoosterType::hintTorchlight)->amount(), 5);
}

// A pack is given, and counts as complete, some moments after it has been paid.
TEST_F(GameShop, NeverTakesMoneyForAPackThatIsPaid) {
    FakeService& store = FakeService::Of(Services::Store());
    OpenStarterKit();
    SceneObject* buy = game.Find("buyButton");
    // Taps in each frame in which the button is there, which covers the gap between payment and
    // delivery.
    for (int i = 0; i < 120; ++i) {
        if (buy->IsActive()) game.TapAt(*buy);
        game.Frame();
    }
    EXPECT_EQ(store.Count("Buy"), 1);
}
