#pragma once

#include <string>

#include "backend/records/ResourceCatalogue.h"
#include "platform/routine/Routine.h"

// The files that came with the game. Each start puts those where downloaded files lie that are missing there,
// or that a new version of the game brought.
class ShippedFiles {
public:
    Routine Copy();  // some in each frame

private:
    void ReadCatalogues(const std::vector<std::string>& paths);
    int64_t CopyIfNeeded(const std::string& path) const;  // gives the number of bytes copied
    bool IsNewerThanLocal(const ResourceFile& file) const;

    ProjectResource shipped;
    ProjectResource cached;  // the one that the device got last
};
