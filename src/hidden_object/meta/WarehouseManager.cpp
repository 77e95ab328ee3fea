#include "hidden_object/meta/WarehouseManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(WarehouseManager)

WarehouseManager& G::WarehouseManager() {
    return ::WarehouseManager::Instance();
}
