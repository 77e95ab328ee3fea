#pragma once

#include "backend/records/AffiliateRequests.h"

// What the server knows of who brings players; the game is told the first part.
struct Affiliate : AffiliateData {
    using Super = AffiliateData;
    std::string UserId;  // who registered
    FIELDS(UserId)
};
