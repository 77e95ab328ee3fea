#pragma once

#include <memory>
#include <utility>

#include "core/records/db/CharacterRows.h"
#include "platform/base/Ref.h"

// An icon that players collect in the story.
class Inventory : public RefTarget {
public:
    explicit Inventory(std::shared_ptr<const InventoryDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    double Value() const;  // how many the player holds

private:
    std::shared_ptr<const InventoryDB> row;
};
