/*
 * Fills in what TechUnit leaves open for the warehouse: the upgrade type, the ID prefix, the
 * ability types, the cap in a chapter and the next level.
 */
#include "hidden_object/meta/WarehouseManager.h"

#include <algorithm>

#include "hidden_object/meta/AbilityManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(WarehouseManager)

WarehouseManager& G::WarehouseManager() {
    return ::WarehouseManager::Instance();
}

WarehouseManager::WarehouseManager()
    : TechUnit("Warehouse", "warehouse",
               {"warehouse_capacity", "warehouse_processingTime", "warehouse_cashPerObject"}) {}

Engines WarehouseManager::Dependencies() {
    // Create uses both of them during SetUp.
    return {&G::AbilityManager(), &G::Chapter()};
}

int WarehouseManager::ChapterCap(const Chapter& chapter) const {
    return chapter.MaxWarehouseLevel();
}

// Counts on from the level of the present chapter, unlike the belt.
int WarehouseManager::NextLevel() const {
    // With maxLevels 3, level 2 leads to 3, and 3 stays 3.
    return std::min(maxLevels, Level() + 1);
}
