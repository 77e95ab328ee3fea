/*
 * Opens the shop screens in a test game, taps on them and checks what the player owns, pays and
 * sees. Behind them stands a fake store whose answers can be delayed, so a test sets the delay
 * first, then taps and lets game time run until the answer is due. CashShop and VivuzivShop load
 * their screen in the constructor, while the DailyOffer tests load the popup themselves.
 */
#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/UIPanelGameShopNew.h"
#include "economy/shop/UIPopupDailyOffer.h"
#include "economy/shop/UIPopupVivuzivShop.h"
#include "menus/popups/UIPopupConfirmation.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/services/LocalStore.h"
#include "platform/services/Services.h"
#include "saves/DataManager.h"
#include "support/ShopGame.h"

namespace {

FakeService& Service() {
    return FakeService::Of(Services::Store());
}

GameItemSave& SaveOf(int item) {
    return *G::Data().UserData->GetGameItemSave(item);
}

// The wanted type has to be in the save before Show, which picks the offer by it. With the tables
// as they come, that is item 5.
UIPopupDailyOffer& OpenOneTimeOffer(TestGame& game) {
    G::Player().Save().NextDailyOfferType = "OneTimeOffer";
    auto& popup = *game.Load("Popups/UIPopupDailyOffer")->GetComponent<UIPopupDailyOffer>();
    popup.Reset();
    popup.Show();
    return popup;
}

class CashShop : public testing::Test {
protected:
    CashShop() {
        game.Frames(3);  // the store has its prices
        panel = game.Load("UIPanelGameShopNew")->GetComponent<UIPanelGameShopNew>();
        // Starts closed, so that each test chooses between Show and ShowNonStandard.
        panel->object->SetActive(false);
    }
    // The names on the shelf, from left to right.
    std::string Shelf() {
        std::string names;
        for (SceneObject* card : panel->container->Children())
            if (card->IsActive()) names += card->GetComponent<GameShopItem>()->Item()->Name() + "; ";
        return names;
    }

    ShopGame game;
    Ref<UIPanelGameShopNew> panel;
};

}  // namespace

TEST_F(CashShop, LetsThePlayerBuyOnceWhileTheStoreThinks) {
    double before = G::Player().VivUziv();
    G::Popup()->ShowFloatingMainMenu();
    // The answer comes 40 seconds after the tap. The sign is still up after 10 and gone after 25,
    // and the payment arrives during the last 20, while the panel is hidden.
    Service().Next("Buy", {}, 40_s);
    panel->Show();
    game.Run(2_s);
    game.Tap("GameShopItem 1");
    EXPECT_TRUE(game.IsShown("panelLoadingSG"));
    // Taps the place where the card lies; the sign above has to catch it, or a second Buy would be
    // counted.
    game.TapAt(*panel->container->Child(0));  // another card, below the sign
    game.Run(10_s);
    EXPECT_TRUE(game.IsShown("panelLoadingSG"));
    EXPECT_EQ(Service().Count("Buy"), 1);

    game.Run(15_s);
    EXPECT_FALSE(game.IsShown("panelLoadingSG")) << "a store may never answer";
    game.Tap("GameShopItem 1");
    EXPECT_EQ(Service().Count("Buy"), 1) << "the first one may still be paid";

    panel->Hide();
    game.Run(20_s);
    EXPECT_EQ(G::Player().VivUziv(), before + 30);
    panel->Show();
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("panelLoadingSG"));
}

TEST_F(CashShop, ShowsEachGroupInItsOrderAndEachItemOnce) {
    const std::string always = "Pinch of Gems; Jar of Gems; Crate of Gems; ";
    auto reopen = [&](auto show) {
        panel->Hide();
        game.Run(1_s);
        show();
        game.Run(1_s);
    };
    panel->ShowNonStandard();
    game.Run(1_s);
    EXPECT_EQ(Shelf(), "Porter's Starter Kit; Searcher's Bag; ");
    game.Tap("GameShopItem 0");
    game.Run(1_s);
    EXPECT_EQ(Shelf(), "Searcher's Bag; ") << "the kit is sold once";

    reopen([&] { panel->Show(); });
    EXPECT_EQ(Shelf(), always);
    panel->moreOffersButton->OnClick();
    // The second click must not add the group again, so the coins appear once.
    panel->moreOffersButton->OnClick();
    EXPECT_EQ(Shelf(), always + "Stack of Coins; ");

    G::GameItem().GetGameItem(1)->BuySuccess();
    reopen([&] { panel->ShowNonStandard(); });
    EXPECT_EQ(Shelf(), "Searcher's Bag; ");

    // Item 6 is the Searcher's Bag. Its row is changed in place, without building the managers
    // anew, so opening the panel has to read IsEnabled afresh.
    FindRow(G::GameDB().DB->GameItems, &GameItemDB::Id, 6)->IsEnabled = false;
    reopen([&] { panel->ShowNonStandard(); });
    EXPECT_EQ(Shelf(), "") << "the author has taken it off";
}

TEST_F(CashShop, CardGrowsWithItsPackage) {
    struct Case {
        int rewards, above, below;
        Vector2 size;
    };
    // Up to three rewards fit in one row. Beyond that the upper row takes the larger half, but at
    // least three: 9 splits into 5 and 4, 4 into 3 and 1. Each place over three widens the card by
    // 120, so 5 above make 400 + 240 = 640. The height is 575 without rewards, 610 with one row
    // and 740 with two. One card serves all cases, so it has to shrink as well as grow.
    const Case cases[] = {{0, 0, 0, {400, 575}}, {3, 3, 0, {400, 610}}, {9, 5, 4, {640, 740}},
                          {4, 3, 1, {400, 740}}, {7, 4, 3, {520, 740}}, {5, 3, 2, {400, 740}}};
    auto card = game.Load("GameShopItem")->GetComponent<GameShopItem>();
    for (const Case& c : cases) {
        card->object->SetActive(true);
        card->InitTester(c.rewards);
        auto count = [&](int row) {
            int shown = 0;
            for (SceneObject* item : card->horizontalContainers[row]->Children())
                shown += item->IsActiveSelf();
            return shown;
        };
        EXPECT_EQ(count(0), c.above) << c.rewards;
        EXPECT_EQ(count(1), c.below) << c.rewards;
        EXPECT_EQ(card->object->Size(), c.size) << c.rewards;
    }
}

TEST(DailyOffer, IsTheCheapestOfAnotherKindEachDay) {
    ShopGame game;
    auto& items = G::GameDB().DB->GameItems;
    auto add = [&](int id, const char* type, double price, bool isEnabled = true) {
        items.push_back(std::make_shared<GameItemDB>(GameItemDB{.Id = id,
                                                                .Name = "offer " + std::to_string(id),
                                                                .Price = price,
                                                                .CurrencyType = type,
                                                                .Quota = -1,
                                                                .IsEnabled = isEnabled}));
    };
    // 101 and 102 tie on price and the first one wins; 103 is cheaper but switched off. 104
    // undercuts item 5, the one-time offer that the tables already hold.
    add(101, "SpecialOffer", 1.5);
    add(102, "SpecialOffer", 1.5);
    add(103, "SpecialOffer", 0.5, false);
    add(104, "OneTimeOffer", 1);
    game.RebuildFromTables();
    auto popup = game.Load("Popups/UIPopupDailyOffer")->GetComponent<UIPopupDailyOffer>();

    // Each call stands for a new day. The two kinds take turns from call to call, and 0 means that
    // no offer was found.
    auto next = [&] {
        popup->Reset();
        popup->Show();
        return popup->foundItem ? popup->card->Item()->ID() : 0;
    };
    EXPECT_EQ(next(), 101);
    EXPECT_EQ(next(), 104);
    EXPECT_EQ(next(), 101);
    // With 104 sold, the next one-time offer is 5. Once that is sold too, the turn falls back to
    // the special offer, so 101 comes twice in a row.
    SaveOf(104).totalBought = 1;
    EXPECT_EQ(next(), 5);
    EXPECT_EQ(next(), 101);
    SaveOf(5).totalBought = 1;
    EXPECT_EQ(next(), 101) << "nothing of the other kind is left";
    EXPECT_EQ(game.TextOf("textTitle"), "Special Offer");
    for (const auto& item : items) item->IsEnabled = false;
    EXPECT_EQ(next(), 0);
    EXPECT_FALSE(game.IsShown("UIPopupDailyOffer"));
}

TEST(DailyOffer, ClosesWhenItIsBoughtInTheMiddleOfItsFade) {
    ShopGame game;
    game.Frames(3);
    OpenOneTimeOffer(game);
    // The tap falls while the popup is still fading in; the running fade must not keep it from
    // closing.
    game.Run(0.3_s);
    game.Tap("card");
    game.Run(2_s);
    EXPECT_GT(SaveOf(5).totalBought, 0);
    EXPECT_FALSE(game.IsShown("UIPopupDailyOffer"));
}

// It opens by itself soon after the start, when the store may not have answered yet.
TEST(DailyOffer, CanBeBoughtAsSoonAsTheStoreOpens) {
    PlayerGame game;
    // Set before Start, so that it holds for the store's opening. The popup is shown while there
    // are no products yet, and its price must fill in by itself once the answer comes after 3
    // seconds.
    Service().Next("Initialize", {}, 3_s);
    game.AddEngines({&G::GameItem()});
    game.Start();
    UIPopupDailyOffer& popup = OpenOneTimeOffer(game);
    ASSERT_TRUE(Services::Store().Products().empty());
    game.Run(4_s);
    EXPECT_EQ(popup.card->textPrice->GetText(), "£1.99");
    game.Tap("card");
    game.Run(1_s);
    EXPECT_EQ(SaveOf(5).totalBought, 1);
}

class VivuzivShop : public testing::Test {
protected:
    VivuzivShop() {
        G::Player().AddCurrencyValue(CurrencyType::Vivuziv, 12);
        popup = game.Load("Popups/UIPopupVivuzivShop")->GetComponent<UIPopupVivuzivShop>();
        popup->Reset();
        popup->Show({});
        game.Run(1_s);
    }
    // The button on the card with this title.
    SceneObject& Buy(const std::string& title) {
        for (SceneObject* card : popup->container->Children()) {
            auto item = card->GetComponent<VivuzivShopItem>();
            if (item->itemName->GetText() == title) return *item->buyButton->object;
        }
        // A title that is on no card fails the test with its name, since no test catches the
        // exception.
        throw std::runtime_error("no card says " + title);
    }

    ShopGame game;
    Ref<UIPopupVivuzivShop> popup;
};

TEST_F(VivuzivShop, LeadsToMoreVivuzivByThePlus) {
    bool isPressed = false;
    popup->gameShopButton->OnClick += [&] { isPressed = true; };
    game.TapAt(*popup->gameShopButton->object->Find("buttonAdd"));
    EXPECT_TRUE(isPressed);
}

TEST_F(VivuzivShop, GivesAndTakesInOneStepAndAsksOnce) {
    double keys = G::Player().Key();
    game.TapAt(Buy("1 × Gold Key"));
    // The second tap comes before the question is answered and must not put up another one.
    // Nothing is charged until buttonOK.
    game.TapAt(Buy("1 × Gold Key"));
    game.Run(1_s);
    EXPECT_EQ(G::Player().VivUziv(), 12);
    game.Press("buttonOK");
    game.Release();
    for (int i = 0; i < 120; ++i) {
        // Key and gem must change in the same frame. A key without payment, or the reverse, makes
        // the two sides differ and stops the test at that frame.
        ASSERT_EQ(G::Player().Key() > keys, G::Player().VivUziv() < 12) << "in frame " << i;
        game.Frame();
    }
    EXPECT_EQ(G::Player().Key(), keys + 1);
    EXPECT_EQ(G::Player().VivUziv(), 11);
    EXPECT_EQ(game.TextOf("gameShopButton"), "11");
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
}

TEST_F(VivuzivShop, SellsNothingWhenTheGemsAreGoneMeanwhile) {
    const Booster& torch = *G::BoosterManager().GetBooster(BoosterType::hintTorchlight);
    int before = torch.amount();
    game.TapAt(Buy("5 × Torch"));
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("UIPopupConfirmation/textDescription"),
              "5 × Torch: that will be 3 of your gems. Is it a deal?");
    // The question was asked with 12 gems in hand for a price of 3. Now only 2 are left, so the OK
    // has to check the balance again instead of relying on the first check.
    G::Player().Save().VivUziv = 2;  // another question was answered first
    game.Tap("UIPopupConfirmation/buttonOK");
    EXPECT_EQ(torch.amount(), before);
    EXPECT_EQ(G::Player().VivUziv(), 2);
    EXPECT_TRUE(game.Opens("UIPopupNotEnoughCurrency"));
}

TEST_F(VivuzivShop, SaysWhatIsOutOfReach) {
    game.TapAt(Buy("2 × Tidying Hands"));
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("UIPopupFeedback"), "Reach rank 2 to use this.");
}
