#include "backend/records/ResourceCatalogue.h"

const ResourceFile* ProjectResource::Find(const std::string& fileName) const {
    const ResourceFile* found = nullptr;
    for (const ResourceFile& file : ResourceFiles)
        if (file.URL.ends_with(fileName) && (!found || file.CompareTo(*found) < 0)) found = &file;
    return found;
}
