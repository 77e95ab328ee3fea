#pragma once

#include <memory>
#include <utility>

#include "core/records/db/EconomyRows.h"
#include "platform/base/Ref.h"

// A part of a bundle offer, bought by itself.
class GameItemBundlePack : public RefTarget {
public:
    explicit GameItemBundlePack(std::shared_ptr<const GameItemBundlePackDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }

private:
    std::shared_ptr<const GameItemBundlePackDB> row;
};
