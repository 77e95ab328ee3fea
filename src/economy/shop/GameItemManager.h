#pragma once

#include "core/engine/AbstractEngine.h"
#include "economy/shop/GameItem.h"

// What the shop sells.
class GameItemManager : public AbstractEngine<GameItemManager> {
public:
    CLASS(GameItemManager, PlainEngine)

    std::vector<std::unique_ptr<::GameItem>> GameItems;  // in the order of the database
    std::vector<std::unique_ptr<GameItemDiscount>> GameItemDiscounts;

    // Null when there is no such item.
    ::GameItem* GetGameItem(int id) const;
    ::GameItem* GetGameItem(const std::string& name) const;
    ::GameItem* GetGameItemByID(const std::string& productId) const;

    std::vector<::GameItem*> GetGameItemByCurrencyType(CurrencyType type) const;
    std::vector<::GameItem*> GetGameItemByRewardType(RewardType type) const;
    std::vector<::GameItem*> GetGameItemWithProductID() const;

    // For the game's currencies, at the discount of the day. The player is told when there is too little.
    bool BuyGameItem(int id);
    Event<::GameItem&> OnBuyGameItem;

    Engines Dependencies() override;

protected:
    void SetUp() override;
};

namespace G {
GameItemManager& GameItem();
}
