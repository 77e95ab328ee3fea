#pragma once

#include <memory>
#include <utility>

#include "core/records/db/CharacterRows.h"
#include "platform/base/Ref.h"

// A goal that players can reach.
class Trophy : public RefTarget {
public:
    explicit Trophy(std::shared_ptr<const TrophyDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }

private:
    std::shared_ptr<const TrophyDB> row;
};
