#pragma once

#include "core/engine/AbstractEngine.h"

// The chapter icons that the player collects.
class InventoryManager : public AbstractEngine<InventoryManager> {
public:
    CLASS(InventoryManager, PlainEngine)
};
