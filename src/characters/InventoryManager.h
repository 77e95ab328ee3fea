#pragma once

#include <memory>

#include "characters/CharacterManager.h"
#include "characters/Inventory.h"
#include "core/engine/AbstractEngine.h"

class Chapter;

ENUM(InventoryField, ID, Name, Value, Collected)

// An order of icons.
struct InventoryComparer {
    int Compare(const Inventory& first, const Inventory& second) const;

    InventoryField Field = InventoryField::Value;
    ::SortType SortType = ::SortType::Descending;
};

// Icons that the player offers for platinum keys.
struct InventoryConvertRequest {
    ::Inventory* Inventory;
    int NumOfInventory;
};
using InventoryConvertRequests = std::vector<InventoryConvertRequest>;

// The chapter icons that the player collects.
class InventoryManager : public AbstractEngine<InventoryManager> {
public:
    CLASS(InventoryManager, PlainEngine)

    std::vector<std::unique_ptr<::Inventory>> Inventories;  // in the order of the database

    ::Inventory* GetInventory(int id) const;  // null when there is no such icon
    bool HasBought(int id) const;
    int GetNumOfCollectedInventory(int inventoryID) const;  // ever, in the story

    bool BuyInventory(int id, double price, CurrencyType currencyType, int count, bool free);
    Event<::Inventory&, int> OnBuyInventory;  // and how many
    void CheckAllChapterInventories();        // rewards chapters whose icons have all been collected
    Event<Chapter&> OnAllInventoryCollected;

    double CalcConversionValues(const InventoryConvertRequests& requests) const;
    bool InsufficientConversionValues(const InventoryConvertRequests& requests, int multiplier = 1) const;
    // `multiplier` is how many keys it shall be. False, and nothing happens, when the offers do not suffice.
    bool ConvertToPlatinum(const InventoryConvertRequests& requests, int multiplier = 1);
    Event<double> OnInventoryConverted;  // how many icons became platinum keys

    Engines Dependencies() override;

protected:
    void SetUp() override;
};

namespace G {
InventoryManager& Inventory();
}
