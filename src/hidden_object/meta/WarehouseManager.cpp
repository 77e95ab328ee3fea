#include "hidden_object/meta/WarehouseManager.h"

REGISTER_CLASS(WarehouseManager)

WarehouseManager& G::WarehouseManager() {
    return ::WarehouseManager::Instance();
}
