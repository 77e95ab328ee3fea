#pragma once

#include "accounts/IThirdParty.h"

// Buys things with real money. The shop brings it.
class IAPManager : public IThirdParty {
public:
    std::string ToText() const override { return "IAPManager"; }
};
