#pragma once

#include <memory>

#include "core/util/ODateTime.h"
#include "economy/player/Price.h"
#include "economy/shop/GameItemDiscount.h"
#include "saves/DataManager.h"

// Something that the shop sells, for the game's currencies or for real money.
class GameItem : public RefTarget {
public:
    explicit GameItem(std::shared_ptr<const GameItemDB> row);

    int ID() const { return row->Id; }
    const std::string& Name() const { return row->Name; }
    const std::string& ImageName() const { return row->ImageName; }
    const std::string& ProductID() const { return row->ProductID; }  // in the store; empty: not for money
    const std::string& Description() const { return row->Description; }
    const std::string& RewardTemplateID() const { return row->RewardTemplateID; }
    double Price() const { return row->Price; }
    double Value() const { return row->Value; }
    bool IsEnabled() const { return row->IsEnabled; }
    ::CurrencyType CurrencyType() const;
    ::RewardType RewardType() const;
    bool IsAvailable() const;                              // may be bought once more
    int TotalBought() const { return save->totalBought; }  // for real money

    GameItemDiscount* GetCurrentDiscount(DateTime time = ODateTime::Now()) const;  // often null
    ::Price PriceAt(const GameItemDiscount* discount) const;                       // its own without one
    void AddDiscount(GameItemDiscount& discount) { GameItemDiscounts.push_back(&discount); }

    void BuySuccess() { ++save->totalBought; }
    void FetchReward();  // those of its template, or else the single one
    void Reset() { save->Reset(); }
    std::string ToString() const override;

    std::shared_ptr<::Reward> Reward;
    RewardList ListReward;
    std::vector<GameItemDiscount*> GameItemDiscounts;

private:
    std::shared_ptr<const GameItemDB> row;
    std::shared_ptr<GameItemSave> save;
};
