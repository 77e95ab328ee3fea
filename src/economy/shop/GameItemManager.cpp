/*
 * Builds the shop's items and discounts from the database, looks items up, and sells them for the
 * game's currencies. SetUp makes the items before the discounts, since each discount is attached
 * to its item by id. BuyGameItem picks the price, checks it, books cost and reward together, and
 * only then informs tracking and the listeners of OnBuyGameItem.
 */
#include "economy/shop/GameItemManager.h"

#include "accounts/TrackingManager.h"
#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/Currency.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/PlayerManager.h"

REGISTER_CLASS(GameItemManager)

GameItemManager& G::GameItem() {
    return GameItemManager::Instance();
}

Engines GameItemManager::Dependencies() {
    return {&G::Player()};
}

void GameItemManager::SetUp() {
    // The list owns the items, so clearing it destroys them: a plain pointer handed out earlier
    // does not survive another SetUp.
    GameItems.clear();
    for (const auto& row : G::GameDB().DB->GameItems) GameItems.push_back(std::make_unique<::GameItem>(row));

    GameItemDiscounts.clear();
    for (const auto& row : G::GameDB().DB->GameItemDiscounts) {
        GameItemDiscounts.push_back(std::make_unique<GameItemDiscount>(row));
        // A discount whose item id is unknown stays in the list but is attached to nothing.
        if (::GameItem* item = GetGameItem(row->GameItemId)) item->AddDiscount(*GameItemDiscounts.back());
    }
    CDebug::Log("[GameItemManager].GameItemDiscountList[", GameItemDiscounts.size(),
                "] #######################\n");
}

// ---- Looking for items

template <class Condition>
static GameItem* FindItem(Condition isWanted) {
    // Goes through the items in database order, so the first of several matches wins.
    for (const auto& item : G::GameItem().GameItems)
        if (isWanted(*item)) return item.get();
    return nullptr;
}

GameItem* GameItemManager::GetGameItem(int id) const {
    return ListUtil::FindByID(GameItems, id);
}

GameItem* GameItemManager::GetGameItem(const std::string& name) const {
    return FindItem([&](const ::GameItem& item) { return item.Name() == name; });
}

GameItem* GameItemManager::GetGameItemByID(const std::string& productId) const {
    return FindItem([&](const ::GameItem& item) { return item.ProductID() == productId; });
}

std::vector<GameItem*> GameItemManager::GetGameItemByCurrencyType(CurrencyType type) const {
    return ListUtil::FindAll(GameItems, &::GameItem::CurrencyType, type);
}

std::vector<GameItem*> GameItemManager::GetGameItemByRewardType(RewardType type) const {
    return ListUtil::FindAll(GameItems, &::GameItem::RewardType, type);
}

std::vector<GameItem*> GameItemManager::GetGameItemWithProductID() const {
    std::vector<::GameItem*> found;
    for (const auto& item : GameItems)
        if (!item->ProductID().empty()) found.push_back(item.get());
    return found;
}

// ---- Buying with the game's currencies

static void TrackBuyCurrency(const GameItem& item, const Price& price) {
    TrackingManager* tracking = G::Tracking();
    tracking->TrackEventSpendVirtualCurrency(item.Name(), price.CurrencyType, price.Value);

    const TrackingPayload payload = {{"PackageName", item.Name()}};
    // Types without an event of their own are still covered by the spending event above.
    switch (item.RewardType()) {
        case RewardType::Key: return tracking->DoTrack("KeyBought", payload);
        case RewardType::Exp: return tracking->DoTrack("ExpBought", payload);
        case RewardType::Money: return tracking->DoTrack("CashBought", payload);
        default: return;
    }
}

bool GameItemManager::BuyGameItem(int id) {
    ::GameItem* item = GetGameItem(id);
    CDebug::Log("[GameItemManager].GameItem(", id, ") = ", item ? item->ToString() : "");
    if (!item) return false;

    // The discount is fetched once and used for both price and reward. Asking again further down
    // could pair the discounted price with the usual reward if it ended in between.
    const GameItemDiscount* discount = item->GetCurrentDiscount();
    Price price = item->PriceAt(discount);
    // Nobody can have too little of what marks a price in real money, so it would be free.
    if (Currency::Of(price.CurrencyType).isPaidInStore) {
        CDebug::LogError("[GameItemManager].", item->Name(), " is not sold for the game's currencies");
        return false;
    }
    // Nothing has been booked yet, so giving up here leaves the balance as it was.
    if (!CanPay(price.CurrencyType, price.Value)) return false;

    // The cost enters as a negative amount: a price of 50 becomes -50. The reward travels in the
    // same transaction, so neither is booked without the other.
    Transaction transaction(price.CurrencyType, -price.Value);
    transaction.AddReward(discount ? discount->Reward : item->Reward);
    G::Data().AddTransaction(std::move(transaction));
    CDebug::Log("[GameItemManager].Success buy Game Item ", *item);
    TrackBuyCurrency(*item, price);
    // Listeners are called after the transaction was handed over, and do not hear of refused
    // purchases.
    OnBuyGameItem(*item);
    return true;
}
