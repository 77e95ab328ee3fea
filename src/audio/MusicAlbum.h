/*
 * Wraps the shared, read-only database row of an album, which must not be null, to give its ID.
 */
#pragma once

#include <memory>
#include <utility>

#include "core/records/db/ConfigRows.h"
#include "platform/base/Ref.h"

// An album of the jukebox.
class MusicAlbum : public RefTarget {
public:
    explicit MusicAlbum(std::shared_ptr<const MusicAlbumDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }

private:
    std::shared_ptr<const MusicAlbumDB> row;
};
