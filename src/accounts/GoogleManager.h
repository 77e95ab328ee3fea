#pragma once

#include "accounts/IThirdParty.h"

// Signs the player in with a Google account.
class GoogleManager : public IThirdParty {
public:
    // Asked before the player is signed out, with the account's type and the action that goes on. One
    // handler.
    Callback<std::string, Action> OnBeforeLoggedOut;
    Event<> OnLoginCancelled, OnLoggedOut;

    std::string ToText() const override { return "GoogleManager"; }
};
