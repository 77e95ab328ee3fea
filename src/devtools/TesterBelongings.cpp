/*
 * Tries out time travel and other active items, rewards, icons, trophies and the shop, mostly by
 * logging a state, changing it through a manager and logging it again. The changes are made to the
 * running game's own data and are not undone. Handlers that a test adds to an event here stay on
 * it after the test has ended.
 */
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "core/engine/GameEngine.h"
#include "core/engine/MainThread.h"
#include "core/util/ODateTime.h"
#include "devtools/Tester.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "story/managers/ChapterManager.h"

// Shared by buying and activating, so that what TestBuyTimeTravel buys is what
// TestActivateTimeTravel tries next.
int Tester::_itemID = 2;

// Looks the item up anew at each call, so the count is the current one.
static std::string Describe(int itemID) {
    const ActiveItem* item = G::ActiveItem().GetActiveItem(itemID);
    return item ? CDebug::Join(item->ID(), ", ", item->Name(), "[num : ", item->NumOfItem(), "]") : "NULL";
}

// ---- Things that work for a while

void Tester::TestBuyTimeTravel() {
    LogResult("TestBuyTimeTravel(", _itemID, ")");
    // The purchase happens inside the log call; removing this line would remove the purchase, too.
    LogResult("Bought : ", G::ActiveItem().Buy(_itemID, true));
    LogResult("Item Bought : ", Describe(_itemID));
}

void Tester::TestActivateTimeTravel() {
    LogResult("TestActivateTimeTravel(", _itemID, ")");
    bool isActivated = G::ActiveItem().Activate(_itemID);
    LogResult("Activated : ", isActivated);
    LogResult("Item Activated : ", Describe(_itemID));
    // Moves on only after a success: 2 becomes 3, then 2 again. After a failure the next try takes
    // the same item.
    if (isActivated) _itemID = _itemID == 2 ? 3 : 2;
}

void Tester::TestBuyActiveItem() {
    G::ActiveItem().Buy(1, true);
    LogResult("Item Bought : ", Describe(1));
}

// Each call takes one step, depending on the state: a running item is stopped, one that is neither
// running nor completed is activated, and a completed one is reset. Running is tested first, so it
// wins over completed.
void Tester::TestActiveItem() {
    const ActiveItem* item = G::ActiveItem().GetActiveItem(1);
    if (!item) return;
    LogResult("ActiveItem : ", *item);
    if (item->Activated()) {
        G::ActiveItem().Stop(1);
        LogResult("Stop ActiveItem");
    } else if (!item->Completed()) {
        G::ActiveItem().Activate(1);
    } else {
        G::ActiveItem().Reset(1);
        LogResult("Reset ActiveItem");
    }
}

// Writes a line for the core item, or NULL without one, then a line for each item of the handler,
// and a blank line at the end.
std::string Tester::getTimeTravelStatus() {
    const TimeTravelHandler& handler = G::ActiveItem().TimeTravel;
    std::string status = CDebug::Join("TimeTravel[Activated : ", G::Player().TimeTravelActivated(),
                                      "] : ", TextOf(handler.CoreItem()), "\n");
    for (const ActiveItem* item : handler.Items)
        status += CDebug::Join("[num : ", item->NumOfItem(), ", dur : ", item->Duration(),
                               ", active : ", item->Activated(), "] ", item->Name(),
                               ", Timer : ", item->ActiveTimer, "\n");
    return status + "\n";
}

// ---- Gifts, icons and trophies

void Tester::TestReward() {
    RewardFactory::CreateReward(RewardType::TimeTravel, "23", 1)->FetchReward();
}

// An unknown icon counts as 0, just like one whose value is 0.
static double Held(int iconID) {
    const Inventory* icon = G::Inventory().GetInventory(iconID);
    return icon ? icon->Value() : 0;
}

// Logs the platinum keys before and after the purchases, so that a conversion shows as a
// difference between the two lines. If all purchases succeed, they come to 5 + 12 = 17 of icon 3
// and 3 of icon 1.
void Tester::TestInventoryConversion() {
    LogResult("PlatKey : ", G::Player().PlatinumKey());
    for (auto [id, count] : {std::pair(3, 5), std::pair(1, 3), std::pair(3, 12)})
        LogResult("Bought[", id, "] : ", G::Inventory().BuyInventory(id, 0, CurrencyType::None, count, true));
    LogResult("Statistic : [3]", G::Statistic().GetStatisticValue("DEV_NumOfInventory_3"), ", [1]",
              G::Statistic().GetStatisticValue("DEV_NumOfInventory_1"));
    LogResult("Inv(3) : ", Held(3), ", Inv(1) : ", Held(1));
    LogResult("PlatKey : ", G::Player().PlatinumKey());
}

void Tester::testInventory() {
    // Subscribed before the purchase, so that the changes it causes are logged.
    G::Statistic().OnStatisticChanged += [](StatisticSave& statistic, double value) {
        LogResult("StatisticChanged[", value, "] : ", statistic);
    };
    const Inventory* icon = G::Inventory().GetInventory(2);
    // The same pointer is read again after the purchase, so the two lines show the icon before and
    // after.
    LogResult("Inventory : ", TextOf(icon));
    G::Inventory().BuyInventory(2, 2, CurrencyType::Vivuziv, 5, false);
    LogResult("Inventory 2 : ", TextOf(icon), "\n", *G::Data().UserData->GetKeldDialogueSave("2", 2));
}

void Tester::testTrophy() {
    G::Trophy().OnTrophyUpdated += [](Trophy& trophy) {
        LogResult("Tester.onTrophyUpdated(", trophy.CurrentValue(), " / ", trophy.TargetValue(), ")");
    };
    G::Trophy().OnTrophyUnlocked +=
        [](Trophy& trophy) { LogResult("Tester.onTrophyUnlocked(", trophy, ")"); };
    // Logs the icon first and then buys one, so the line shows the state before the purchase.
    Action buy = [] {
        LogResult("Inventory : ", TextOf(G::Inventory().GetInventory(1)));
        G::Inventory().BuyInventory(1, 0, CurrencyType::None, 1, false);
    };
    // DoDelay is a coroutine that has to be started by its caller; ExecuteAsync is given it for
    // that. The purchase follows 5 seconds later, with both trophy handlers in place.
    MainThread::Instance()->ExecuteAsync(DoDelay(5_s, buy));
}

void Tester::TestPlatinumKey() {
    // Has to come before the check below, whose findings it is there to log.
    G::Inventory().OnAllInventoryCollected += [](Chapter& chapter) {
        LogResult("All Inventory has been collected for Chapter '", chapter.ID(), ", ", chapter.Name(), "'");
    };
    G::Inventory().CheckAllChapterInventories();
    // Asks twice, so the log shows whether the answer stays the same.
    for (int i = 0; i < 2; ++i)
        LogResult("has bought '2222' : ", G::Chapter().CheckChoiceHasChoosed("2222", 1));
    LogResult("Player : ", G::Player());
}

// ---- The shop

void Tester::testGameItem() {
    const GameItem* item = G::GameItem().GetGameItem(13);
    if (!Exists(item, "GameItem", 13)) return;
    // Sets fixed amounts, whatever the player had, so that the price can be read from the two
    // money lines. They are set only once the item is known to exist.
    G::Player().Save().Money = 1000;
    G::Player().Save().VivUziv = 100;
    auto logMoney = [] { LogResult("VivUziv : ", G::Player().VivUziv(), ", Money : ", G::Player().Money()); };
    logMoney();
    LogResult("GameItem : ", *item);
    // The item's value serves as the ID of a voting ticket here.
    LogResult("VotingTicket : ", TextOf(G::Voting().GetVotingTicket(int(item->Value()))));
    G::GameItem().BuyGameItem(13);
    LogResult("GameItem : ", *item);
    logMoney();
}

void Tester::testGameItemDiscount() {
    // Looks the item up in each update and keeps no pointer to it. While there is none, nothing is
    // logged.
    G::Engine()->OnUpdate += [] {
        if (const GameItem* item = G::GameItem().GetGameItem(1))
            LogResult("Now : ", ODateTime::Now(), ", ", *item);
    };
}
