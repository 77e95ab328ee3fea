/*
 * Joins an engine with a TechUnit: SetUp calls Create, which registers the warehouse's abilities,
 * and the two overrides for levels give TechUnit the limits it asks for.
 */
#pragma once

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/TechUnit.h"

// The warehouse that takes what was found, and its upgrades.
class WarehouseManager : public AbstractEngine<WarehouseManager>, public TechUnit {
public:
    CLASS(WarehouseManager, PlainEngine)

    WarehouseManager();
    Engines Dependencies() override;

protected:
    void SetUp() override { Create("[WarehouseManager]."); }
    int ChapterCap(const Chapter& chapter) const override;
    int NextLevel() const override;
};

namespace G {
::WarehouseManager& WarehouseManager();
}
