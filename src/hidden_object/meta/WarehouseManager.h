#pragma once

#include "core/engine/AbstractEngine.h"

// The warehouse that takes what was found, and its upgrades.
class WarehouseManager : public AbstractEngine<WarehouseManager> {
public:
    CLASS(WarehouseManager, PlainEngine)
};

namespace G {
::WarehouseManager& WarehouseManager();
}
