#include "characters/InventoryManager.h"

#include "core/records/save/UserData.h"
#include "saves/DataManager.h"

REGISTER_CLASS(InventoryManager)

InventoryManager& G::Inventory() {
    return InventoryManager::Instance();
}

double Inventory::Value() const {
    return G::Data().UserData->GetInventorySave(ID())->Value;
}

int InventoryManager::GetNumOfCollectedInventory(int inventoryID) const {
    int count = 0;
    for (const auto& choice : G::Data().UserData->KeldDialogues)
        if (choice->InventoryId == inventoryID) count += choice->Value;
    return count;
}
