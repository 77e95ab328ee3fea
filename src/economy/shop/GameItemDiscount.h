#pragma once

#include <memory>
#include <string>

#include "core/records/db/EconomyRows.h"
#include "economy/rewards/Reward.h"
#include "platform/text/DateTime.h"

// For a while, an item has this price and this reward in place of its own.
class GameItemDiscount : public RefTarget {
public:
    explicit GameItemDiscount(std::shared_ptr<const GameItemDiscountDB> row);

    int ID() const { return row->Id; }
    std::string Name() const;  // in the player's language
    double Price() const { return row->Price; }
    ::CurrencyType CurrencyType() const { return row->CurrencyType; }
    double Value() const { return row->Value; }
    RewardType ValueType() const { return row->ValueType; }
    DateTime StartTime() const;
    DateTime EndTime() const;
    bool IsOpen(DateTime time) const;  // both ends belong to it; never when they cannot be read

    void FetchReward() { Reward->FetchReward(); }
    std::string ToString() const override;

    std::shared_ptr<::Reward> Reward;

private:
    std::shared_ptr<const GameItemDiscountDB> row;
};
