/*
 * Tests what icons are good for: exchanging them for platinum keys, buying them, and earning a
 * chapter's reward by collecting them all. The tests set the player's money, keys and icons
 * directly, call the inventory manager and then compare every balance that might have moved. A
 * refused exchange has to leave all of them untouched.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "support/CastGame.h"

TEST(Icons, BecomePlatinumKeys) {
    struct Offer {
        int icon, count;
    };
    struct Case {
        const char* name;
        std::vector<Offer> offers;  // of icon 1 there are 6, of icon 2 there are 9
        int keys;
        int left1, left2;
        // An empty list means that the exchange succeeds; the expected return value and number of
        // keys are derived from it.
        std::vector<const char*> errors = {};
        // Icons needed for one key. It is written to the game's tables before each case.
        int required = 10;
    };
    const char *few = "InsufficientConversionValues", *nonsense = "make no sense";
    // Offers are used up in their order until the price is met. In the first case one key costs
    // 10: all 6 of icon 1 go, then 4 of the 7 offered of icon 2, so 5 of 9 are left. In the third,
    // 13 offered icons are fewer than the 20 for two keys. An icon offered twice is refused, since
    // 6 and 6 would count 12 where only 6 are held.
    const Case cases[] = {
        {"enough", {{1, 6}, {2, 7}}, 1, 0, 5},
        {"what is offered after that stays", {{2, 9}, {1, 1}, {3, 0}}, 1, 5, 0},
        {"too few", {{1, 6}, {2, 7}}, 2, 6, 9, {few}},
        {"more than there are", {{1, 7}, {2, 9}}, 1, 6, 9, {"InsufficientValue", few}},
        {"nothing", {}, 1, 6, 9, {few}},
        {"no keys", {{1, 6}}, 0, 6, 9, {nonsense}},
        {"fewer than no keys", {{1, 6}}, -1, 6, 9, {nonsense}},
        {"keys for nothing", {{1, 6}}, 1, 6, 9, {nonsense}, 0},
        {"fewer than none", {{1, -6}, {2, 9}}, 1, 6, 9, {nonsense}},
        {"one icon twice", {{1, 6}, {1, 6}}, 1, 6, 9, {nonsense}},
    };
    CastGame game;
    InventoryManager& icons = G::Inventory();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        G::GameDB().DB->Player.InventoryToPlatinumKeyRequired = c.required;
        G::Player().Save().PlatinumKey = 0;
        // Set anew for each case, because a successful exchange has used some up.
        icons.GetInventory(1)->SetValue(6);
        icons.GetInventory(2)->SetValue(9);
        icons.GetInventory(3)->SetValue(0);
        InventoryConvertRequests requests;
        for (const Offer& offer : c.offers) requests.push_back({icons.GetInventory(offer.icon), offer.count});
        for (const char* error : c.errors) game.ExpectError(error);

        EXPECT_EQ(icons.ConvertToPlatinum(requests, c.keys), c.errors.empty());
        EXPECT_EQ(icons.GetInventory(1)->Value(), c.left1);
        EXPECT_EQ(icons.GetInventory(2)->Value(), c.left2);
        EXPECT_EQ(G::Player().PlatinumKey(), c.errors.empty() ? c.keys : 0);
    }
}

TEST(Icons, AreBought) {
    CastGame game;
    int added = 0;
    G::Inventory().OnBuyInventory += [&](Inventory&, int count) { added += count; };
    Inventory& icon = *G::Inventory().GetInventory(1);
    double held = icon.Value();
    G::Player().Save().Money = 70;
    auto buy = [&](double price, bool free) {
        bool isBought = G::Inventory().BuyInventory(1, price, CurrencyType::Money, 2, free);
        game.Run(0.2_s);
        return isBought;
    };
    // Each purchase brings two icons. Two at 30 bring the money from 70 to 10, and the third is
    // refused.
    EXPECT_TRUE(buy(30, false));
    EXPECT_TRUE(buy(30, false)) << "again and again";
    EXPECT_FALSE(buy(30, false));
    // A free one ignores the price and takes no money although only 10 is left, but it is reported
    // like the others: three purchases, six icons.
    EXPECT_TRUE(buy(30, true));
    EXPECT_EQ(icon.Value(), held + 6);
    EXPECT_EQ(added, 6);
    EXPECT_EQ(G::Player().Money(), 10);
}

TEST(Icons, RewardAChapterOnceAllAreCollected) {
    CastGame game;
    Chapter& chapter = *G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    chapter.PlatinumKeyReward->RewardValueInDouble = 1;
    // With a single icon the count one below the total would be zero, and the test of an
    // incomplete collection would say little.
    ASSERT_GT(chapter.NumOfInventory(), 1);
    std::vector<int> collected;
    G::Inventory().OnAllInventoryCollected += [&](Chapter& each) { collected.push_back(each.ID()); };
    auto choice = G::Data().UserData->GetKeldDialogueSave("choice", 1);
    choice->ChapterId = chapter.ID();
    choice->Rewarded = true;
    double keys = G::Player().PlatinumKey();

    // One short of the total, so the check must not reward yet.
    choice->NumOfInventory = chapter.NumOfInventory() - 1;
    G::Inventory().CheckAllChapterInventories();
    EXPECT_FALSE(chapter.InventoryCollected());
    choice->NumOfInventory += 1;
    // The second round repeats the check with nothing changed: the event and the key must not come
    // again.
    for (int time : {1, 2}) {
        G::Inventory().CheckAllChapterInventories();
        EXPECT_EQ(collected, std::vector{chapter.ID()}) << "time " << time;
        EXPECT_EQ(G::Player().PlatinumKey(), keys + 1);
    }
}
