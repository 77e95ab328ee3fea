#pragma once

#include "accounts/IThirdParty.h"

// The notices that the phone shows while the game is closed.
class NotifManager : public IThirdParty {
public:
    std::string ToText() const override { return "AndroidNotifManager"; }
};
