#pragma once

#include <memory>
#include <utility>

#include "core/records/db/CharacterRows.h"
#include "core/records/save/CharacterSaves.h"
#include "platform/base/Ref.h"

// An icon that players collect in the story.
class Inventory : public RefTarget {
public:
    Inventory(std::shared_ptr<const InventoryDB> row, std::shared_ptr<InventorySave> save)
        : row(std::move(row)), save(std::move(save)) {}

    int ID() const { return row->Id; }
    double Value() const { return save->Value; }  // how many the player holds

private:
    std::shared_ptr<const InventoryDB> row;
    std::shared_ptr<InventorySave> save;
};
