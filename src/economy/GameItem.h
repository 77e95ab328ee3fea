/*
 * Wraps one shared, read-only row and hands out its ID.
 */
#pragma once

#include <memory>
#include <utility>

#include "core/records/db/EconomyRows.h"
#include "platform/base/Ref.h"

// Something that the shop sells.
class GameItem : public RefTarget {
public:
    // The row must not be null, since ID reads straight from it.
    explicit GameItem(std::shared_ptr<const GameItemDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }

private:
    std::shared_ptr<const GameItemDB> row;
};
