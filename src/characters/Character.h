#pragma once

#include <memory>
#include <utility>

#include "core/records/db/CharacterRows.h"
#include "platform/base/Ref.h"

// Somebody of the cast.
class Character : public RefTarget {
public:
    explicit Character(std::shared_ptr<const CharacterDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    std::string Name() const { return row->Name(); }

private:
    std::shared_ptr<const CharacterDB> row;
};
