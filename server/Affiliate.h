#pragma once

#include "backend/records/AffiliateRequests.h"

// What the server knows of who brings players; the game gets the first part.
struct Affiliate : AffiliateData {
    using Super = AffiliateData;
    std::string UserId;  // who registered
    FIELDS(UserId)
};
