#pragma once

#include <algorithm>

#include "core/records/db/CharacterRows.h"
#include "economy/player/IPurchasable.h"
#include "saves/DataManager.h"

// A collectible icon, which players find in the story; not all that they own.
class Inventory : public RefTarget, public IPurchasable {
public:
    explicit Inventory(std::shared_ptr<const InventoryDB> row);

    int ID() const { return row->Id; }
    std::string Name() const override;  // in the player's language
    const std::string& ImageName() const { return row->ImageName; }
    const std::string& Type() const { return row->Type; }
    const std::string& ColorHex() const { return row->ColorHex; }
    Color InvColor() const;
    double Value() const { return std::max(save->Value, 0.0); }  // how many the player holds
    void SetValue(double value) { save->Value = value; }

    // Each purchase sets these anew.
    double Price() const override { return price; }
    ::CurrencyType CurrencyType() const override { return currencyType; }
    void SetPrice(double newPrice, ::CurrencyType currency) {
        price = newPrice;
        currencyType = currency;
    }
    bool Bought() const override { return isBought; }
    void SetBought(bool bought) override { isBought = bought; }
    void OnBuy() override;
    std::string ToString() const override;

private:
    std::shared_ptr<const InventoryDB> row;
    std::shared_ptr<InventorySave> save;
    double price = 0;
    ::CurrencyType currencyType = ::CurrencyType::None;
    bool isBought = false;
};
