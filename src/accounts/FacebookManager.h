#pragma once

#include "accounts/IThirdParty.h"

// Signs the player in with a Facebook account.
class FacebookManager : public IThirdParty {
public:
    // Asked before the player is signed out, with the account's type and the action that goes on. One
    // handler.
    Callback<std::string, Action> OnBeforeLoggedOut;
    Event<> OnLoginCancelled, OnLoggedOut;

    std::string ToText() const override { return "FacebookManager"; }
};
