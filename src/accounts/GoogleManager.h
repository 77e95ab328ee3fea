#pragma once

#include "platform/base/Callback.h"

// Signs the player in with a Google account.
class GoogleManager {
public:
    // Asked before the player is signed out, with the account's type and the action that goes on. One
    // handler.
    Callback<std::string, Action> OnBeforeLoggedOut;
};
