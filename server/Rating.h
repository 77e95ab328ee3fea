#pragma once

#include <string>

#include "platform/reflect/TypeInfo.h"

// Of one player, whatever it is about: each thing has a list of its own.
struct Rating {
    std::string UserId;
    double Rate = 0;
    FIELDS(UserId, Rate)
};
