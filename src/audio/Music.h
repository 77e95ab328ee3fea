/*
 * Wraps the shared, read-only database row of a track, which must not be null, to give its ID.
 */
#pragma once

#include <memory>
#include <utility>

#include "core/records/db/ConfigRows.h"
#include "platform/base/Ref.h"

// A track of the jukebox.
class Music : public RefTarget {
public:
    explicit Music(std::shared_ptr<const MusicDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }

private:
    std::shared_ptr<const MusicDB> row;
};
