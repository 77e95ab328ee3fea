/*
 * Checks the shop's tables and managers rather than its screens. The first tests compare prices
 * across the tables as the game loads them, so a changed row can fail them. The others set dates
 * or rows, buy through G::GameItem or fire the store's purchase events, and look at balances,
 * tracked events and bundles. Managers are built from the tables, so tests that add or remove rows
 * call RebuildFromTables, and bundle packs are claimed while the game runs.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/RewardLook.h"
#include "platform/services/Services.h"
#include "saves/DataManager.h"
#include "support/ShopGame.h"
#include "support/TrackedEvents.h"

namespace {

DateTime At(const char* time) {
    return DateTime::Parse(time, "yyyyMMdd HH:mm:ss").value();
}

}  // namespace

// ---- Items

// The chapters' page sells each of them for one Vivuziv.
TEST(GameItem, CostsTheSameWhereverAKeyIsSold) {
    ShopGame game;
    const GameDB& rows = *G::GameDB().DB;
    for (const char* key : {"Key", "PlatinumKey"}) {
        auto item = FindRow(rows.GameItems, &GameItemDB::RewardType, key);
        EXPECT_EQ(item->Value, 1) << key;
        EXPECT_EQ(item->Price, 1) << key;
        // A discount would make the key cheaper here than on the other pages.
        EXPECT_FALSE(FindRow(rows.GameItemDiscounts, &GameItemDiscountDB::GameItemId, item->Id)) << key;
        EXPECT_EQ(FindRow(rows.VivuzivShopItems, &VivuzivShopItemDB::Type, key)->VivuzivPrice, 1) << key;
    }
    for (const auto& price : rows.ChapterUnlockPrices) EXPECT_EQ(price->Price, 1) << price->ChapterId;
    EXPECT_EQ(FindRow(rows.ActiveItems, &ActiveItemDB::EventHandler, "TimeTravelValue")->Price, 1);
}

// Each Vivuziv is one of them.
TEST(GameItem, BringsFewerKeysForSmallChangeThanTheWholeStoryTakes) {
    ShopGame game;
    const GameDB& rows = *G::GameDB().DB;
    double keys = 0;
    // IsHOAvailable adds 1 for each such chapter. The loop below adds the unlock prices, leaving
    // out those paid in Vivuziv.
    for (const auto& chapter : rows.Chapters) keys += chapter->IsHOAvailable;
    for (const auto& price : rows.ChapterUnlockPrices)
        if (price->CurrencyType != CurrencyType::Vivuziv) keys += price->Price;
    auto packs = G::GameItem().GetGameItemByCurrencyType(CurrencyType::RealCash);
    EXPECT_LT((*std::ranges::min_element(packs, {}, &::GameItem::Price))->Value(), keys);
}

TEST(GameItem, CostsNoMoreInAPackThanAlone) {
    ShopGame game;
    auto isForVivuziv = [](const auto& item) {
        return item->CurrencyType() == CurrencyType::Vivuziv &&
               item->RewardType() != RewardType::VotingTicket;
    };
    // Takes the discount that is open now into account: 4 keys for 2 cost 0.5 each, against 1 for
    // a single key.
    auto priceOfOne = [](const ::GameItem& item) {
        return item.PriceAt(item.GetCurrentDiscount()).Value / item.Value();
    };
    // Each pair comes up both ways round; the > keeps the one where the pack is larger and drops
    // an item paired with itself.
    for (const auto& pack : G::GameItem().GameItems)
        for (const auto& piece : G::GameItem().GameItems)
            if (isForVivuziv(pack) && isForVivuziv(piece) && pack->RewardType() == piece->RewardType() &&
                pack->Value() > piece->Value()) {
                EXPECT_LE(priceOfOne(*pack), priceOfOne(*piece)) << pack->Name() << ", " << piece->Name();
            }
}

TEST(GameItem, TakesTheFirstDiscountThatIsOpen) {
    struct Case {
        const char* time;
        int discount;  // 0: none
    };
    // Discount 2 runs from 10 to 13 o'clock and 1 from 11 to 12. While both are open, the one
    // added earlier wins. Both ends count as open: 12:00:00 still gives 1, and a second later it
    // is 2 again.
    const Case cases[] = {{"20260101 09:59:59", 0}, {"20260101 10:00:00", 2}, {"20260101 11:00:00", 1},
                          {"20260101 12:00:00", 1}, {"20260101 12:00:01", 2}, {"20260101 13:00:01", 0}};
    TestGame game;
    GameItem item(std::make_shared<GameItemDB>());
    auto make = [](int id, const char* start, const char* end) {
        return GameItemDiscount(std::make_shared<GameItemDiscountDB>(
            GameItemDiscountDB{.Id = id, .StartTime = start, .EndTime = end}));
    };
    // The start of the unreadable one lacks the time of day, so it never opens. It is added first
    // and its dates span all the cases, so it would win each time if it did.
    GameItemDiscount unreadable = make(3, "20200101", "20990101 00:00:00"),
                     first = make(1, "20260101 11:00:00", "20260101 12:00:00"),
                     second = make(2, "20260101 10:00:00", "20260101 13:00:00");
    for (GameItemDiscount* discount : {&unreadable, &first, &second}) item.AddDiscount(*discount);
    for (const Case& c : cases) {
        const GameItemDiscount* current = item.GetCurrentDiscount(At(c.time));
        EXPECT_EQ(current ? current->ID() : 0, c.discount) << c.time;
    }
}

TEST(GameItem, ChargesWhatItSaysAndGivesNothingForFree) {
    struct Case {
        int id;
        bool isBought;
        double vivuziv, money, key;  // afterwards
        const char* tracked;
        const char* date = "20270425 12:00:00";
    };
    // Each row starts with 20 Vivuziv. Item 11 takes 1 and leaves 19, item 12 takes 4 and leaves
    // 16, item 17 takes 2 and brings 4 keys. A refused purchase leaves the balances alone.
    const Case cases[] = {
        {11, true, 19, 0, 1, "KeyBought"},
        {12, true, 16, 500, 0, "CashBought"},  // at its discount, 4 instead of 5
        {13, false, 20, 0, 0, ""},             // there is no money
        {1, false, 20, 0, 0, ""},              // RealCash
        {4, false, 20, 0, 0, ""},              // an offer
        {99, false, 20, 0, 0, ""},
        {17, true, 18, 0, 4, "KeyBought", "20270301 12:00:00"},  // its discount brings one more
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.id);
        ShopGame game;
        game.SetDate(c.date);
        PlayerSave& save = G::Player().Save();
        save.VivUziv = 20;
        // The free currencies are emptied too, so the charge can be read from VivUziv alone.
        save.FreeVivUziv = save.Money = save.Key = save.FreeKey = 0;
        if (c.id == 1 || c.id == 4) game.ExpectError("not sold for the game's currencies");
        // Throws away what was tracked so far, so that the next call returns the events of the
        // purchase.
        TrackedEvents();
        EXPECT_EQ(G::GameItem().BuyGameItem(c.id), c.isBought);
        std::string tracked = TrackedEvents();
        EXPECT_EQ(tracked.find("Bought") != tracked.npos, c.isBought);
        EXPECT_NE(tracked.find(c.tracked), tracked.npos) << tracked;
        game.Frames(2);
        EXPECT_EQ(save.VivUziv, c.vivuziv);
        EXPECT_EQ(save.Money, c.money);
        EXPECT_EQ(save.Key, c.key);
        if (GameItem* item = G::GameItem().GetGameItem(c.id)) {
            EXPECT_EQ(item->TotalBought(), 0) << "that counts real money alone";
        }
    }
}

// ---- Bundles

namespace {

struct BundleTest : testing::Test {
    ShopGame game;
    int given = 0;  // packs

    // Counts packs as they are claimed, which happens while the game runs, not inside Buy.
    BundleTest() {
        G::GameItemBundle().eventOnGameItemBundlePackClaimed += [this] { ++given; };
    }
    static void Buy(int itemId) {
        G::ThirdParty()->IAP.fireOnPurchaseSuccess(G::GameItem().GetGameItem(itemId));
    }
    // Needs a running bundle, as it dereferences the pointer; where the bundle may be over, the
    // tests check the pointer itself.
    GameItemBundle& Offer() { return *G::GameItemBundle().currentGameItemBundle; }
    GameItemBundlePack& Pack(int itemId) { return *G::GameItemBundle().GetCurrentGameItemBundlePack(itemId); }
};

}  // namespace

TEST_F(BundleTest, GivesItsRewardOnceAllPacksAreClaimed) {
    // Lets pack 6 be claimed twice. With pack 5 that makes three claims, and both purchases of 6
    // have to be remembered until the game runs.
    FindRow(G::GameDB().DB->GameItemBundlePacks, &GameItemBundlePackDB::GameItemId, 6)->ClaimNumberMax = 2;
    Buy(5);
    Buy(6);
    Buy(6);  // before the first one was claimed
    game.Run(2_s);
    EXPECT_EQ(given, 3);
    EXPECT_TRUE(Pack(5).completed() && Pack(6).completed());
    EXPECT_FALSE(Offer().isMeetRequirement || Offer().completed()) << "no chapter was finished yet";

    G::Statistic().SetStatisticValue("NumOfChapterCompleted", 1);
    game.Run(1_s);
    EXPECT_TRUE(Offer().completed() && Offer().claimed());
    EXPECT_TRUE(game.RunUntil([this] { return game.IsShown("UIPopupReward"); })) << "and sees it";
    double reward = Offer().listReward.at(0)->CurrentRewardValue;
    EXPECT_GT(reward, 0);
    game.Run(2_s);
    EXPECT_EQ(Offer().listReward[0]->CurrentRewardValue, reward);

    game.RebuildFromTables();
    EXPECT_FALSE(G::GameItemBundle().currentGameItemBundle) << "it is over";
}

TEST_F(BundleTest, ReturnsInEachSeasonUntilBothPacksAreBought) {
    G::Statistic().SetStatisticValue("NumOfChapterCompleted", 1);
    Buy(5);
    game.Run(3_s);
    EXPECT_FALSE(Offer().claimed()) << "that is for both";
    for (const char* date : {"20270625 12:00:00", "20271221 00:00:00", "20310425 12:00:00"}) {
        // The date comes first, because the bundle for that day is chosen when the managers are
        // built.
        game.SetDate(date);
        game.RebuildFromTables();
        ASSERT_TRUE(G::GameItemBundle().currentGameItemBundle) << date;
        EXPECT_TRUE(Pack(5).completed());
        EXPECT_FALSE(Pack(6).completed());
    }
    game.SetDate("20270801 12:00:00");
    game.RebuildFromTables();
    EXPECT_FALSE(G::GameItemBundle().currentGameItemBundle);
}

TEST_F(BundleTest, SaysAllThatEachPackBrings) {
    for (GameItemBundlePack* pack : G::GameItemBundle().GetGameItemBundlePack(Offer().ID())) {
        const GameItem& item = *G::GameItem().GetGameItem(pack->gameItemID());
        const std::string& text = Services::Store().Find(item.ProductID())->description;
        // The buyer gets the item's own rewards and those of the pack, so the store's text has to
        // name the amounts from both lists.
        for (const RewardList& rewards : {item.ListReward, pack->listReward})
            for (const auto& reward : rewards)
                EXPECT_NE(text.find(ShownAmountText(*reward, "f0")), text.npos) << text;
    }
    for (const auto& reward : Offer().listReward)
        EXPECT_NE(Offer().description().find(ShownAmountText(*reward)), std::string::npos);
}

TEST_F(BundleTest, OnlyFollowsItsOwnItems) {
    Buy(1);
    game.Run(1_s);
    EXPECT_EQ(given, 0);
    EXPECT_FALSE(Pack(5).readyToClaim());
    std::string failed;
    G::GameItemBundle().eventOnGameItemBundlePackBuyFailed +=
        [&](GameItemBundlePack& pack) { failed += std::to_string(pack.gameItemID()) + " "; };
    // Item 1 is in no pack, and the null below stands for a product that is not known. Neither may
    // be reported, so only 5 is noted.
    for (int id : {1, 5}) G::ThirdParty()->IAP.fireOnPurchaseFailed(G::GameItem().GetGameItem(id), "no");
    G::ThirdParty()->IAP.fireOnPurchaseFailed(nullptr, "no such product");
    EXPECT_EQ(failed, "5 ");
}

TEST_F(BundleTest, GivesAPackOnceThatTheTableHoldsTwice) {
    auto& rows = G::GameDB().DB->GameItemBundlePacks;
    rows.push_back(FindRow(rows, &GameItemBundlePackDB::GameItemId, 6));  // which can be bought twice
    game.ExpectError("Two packs have the Id");
    game.RebuildFromTables();
    // If both rows became packs, this one purchase would be claimed by each and counted twice.
    Buy(6);
    game.Run(2_s);
    EXPECT_EQ(given, 1);
}

// "All packs are claimed" holds for an empty list as well, so having no packs must be ruled out
// separately. The requirement is met here to show that it is not what holds the bundle back.
TEST_F(BundleTest, WithoutPacksIsNeverComplete) {
    G::GameDB().DB->GameItemBundlePacks.clear();
    game.RebuildFromTables();
    G::Statistic().SetStatisticValue("NumOfChapterCompleted", 1);
    game.Run(2_s);
    EXPECT_TRUE(Offer().isMeetRequirement);
    EXPECT_FALSE(Offer().completed());
}
