#include "characters/InventoryManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(InventoryManager)

InventoryManager& G::Inventory() {
    return InventoryManager::Instance();
}
