#pragma once

#include <memory>

#include "backend/APITools.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/records/db/GameDB.h"

// The two documents that the game needs at every start. `Platform` is the one of Util::GetPlatformName.

// The response is the ProjectResource.
struct GenerateProjectResourceRequest : AbstractAPIRequestBody {
    GenerateProjectResourceRequest() : AbstractAPIRequestBody("ProjectResource", "generate") {}
    bool GenerateResources = false;  // tells the server to make the catalogue anew
    std::string Platform;
    FIELDS(GenerateResources, Platform)
};

struct FetchGameDBRequest : AbstractAPIRequestBody {
    FetchGameDBRequest() : AbstractAPIRequestBody("GameDB", "fetch") {}
    std::string Platform;
    std::string Table;  // empty for the whole database
    bool Localize = false;
    bool MetadataOnly = false;
    FIELDS(Platform, Table, Localize, MetadataOnly)
};
struct FetchGameDBResponse {
    std::string CRC32C;
    std::shared_ptr<GameDB> Records;
    FIELDS(CRC32C, Records)
};

// For the makers' tools; the game never sends it.
struct SaveGameDBRequest : AbstractAPIRequestBody {
    SaveGameDBRequest() : AbstractAPIRequestBody("GameDB", "save") {}
    std::string Platform;
    std::string Table;
    std::shared_ptr<GameDB> Records;
    FIELDS(Platform, Table, Records)
};
