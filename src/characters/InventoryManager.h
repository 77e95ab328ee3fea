#pragma once

#include <memory>

#include "characters/Inventory.h"
#include "core/engine/AbstractEngine.h"

// The chapter icons that the player collects.
class InventoryManager : public AbstractEngine<InventoryManager> {
public:
    CLASS(InventoryManager, PlainEngine)

    std::vector<std::unique_ptr<Inventory>> Inventories;  // in the order of the database

    Event<Inventory&, int> OnBuyInventory;  // and how many
    Event<double> OnInventoryConverted;     // how many icons became a platinum key

    int GetNumOfCollectedInventory(int inventoryID) const;  // ever, in the story
};

namespace G {
InventoryManager& Inventory();
}
