#pragma once

#include "accounts/IThirdParty.h"

// Signs the player in with a Google account. UserManager links it: it hears of it on the event queue.
class GoogleManager : public IThirdParty {
public:
    void Login();
    void LogOut();  // after a question

    // Asked before the player is signed out, with the account's type and the action that goes on. One
    // handler.
    Callback<std::string, Action> OnBeforeLoggedOut;
    Event<> OnLoggedOn, OnLoggedOut;
    Event<> OnCancelled;  // a sign-in ended without an account

    std::string ToText() const override { return "GoogleManager"; }
};
