#pragma once

#include <memory>
#include <utility>

#include "core/records/db/CharacterRows.h"
#include "platform/base/Ref.h"

// An award that the cast competes for.
class Vote : public RefTarget {
public:
    explicit Vote(std::shared_ptr<const VoteDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    std::string Name() const;  // in the player's language

private:
    std::shared_ptr<const VoteDB> row;
};
