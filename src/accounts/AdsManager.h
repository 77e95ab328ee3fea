#pragma once

#include "accounts/IThirdParty.h"

// Video ads.
class AdsManager : public IThirdParty {
public:
    std::string ToText() const override { return "AdsManager"; }
};
