#pragma once

#include "accounts/IThirdParty.h"
#include "platform/services/ServiceResult.h"

// Signs the player in with a Facebook account, and invites friends there. UserManager links the account: it
// hears of it on the event queue.
class FacebookManager : public IThirdParty {
public:
    void Login();
    void LogOut();  // after a question
    // The player chooses friends, and signs in first if need be.
    void Invite();

    // Asked before the player is signed out, with the account's type and the action that goes on. One
    // handler.
    Callback<std::string, Action> OnBeforeLoggedOut;
    Event<> OnLoggedOn, OnLoggedOut;
    Event<> OnCancelled;  // a sign-in ended without an account
    Event<ServiceResult> OnInviteFinished;

    std::string ToText() const override { return "FacebookManager"; }
};
