#pragma once

#include "accounts/IThirdParty.h"
#include "core/records/save/PlayerSaves.h"
#include "platform/services/SocialService.h"

class PlayerManager;

// What the ways to all social networks have in common: who is signed in is noted on this device, and told on
// the event queue. There UserManager hears of it and links the account, or unlinks it.
class SocialAdapter : public IThirdParty {
public:
    // Asked before the player is signed out, with the network's name and the action that goes on. One
    // handler.
    Callback<std::string, Action> OnBeforeLoggedOut;
    Event<> OnLoggedOn, OnLoggedOut;
    Event<> OnCancelled;  // a sign-in ended without an account

protected:
    struct Network {
        SocialAccountType type;
        std::string name;       // for the player
        std::string eventName;  // "Google" for OnGoogleLoggedOn
        bool (PlayerManager::*isLoggedOn)() const;
        void (PlayerManager::*setLoggedOn)(bool);
    };

    // Whether the player has an account now. If not, the busy indicator ends; OnCancelled is left to the
    // caller.
    bool TakeSignIn(const Network& network, const ServiceResult& result, const SocialUser& user);
    void AskToSignOut(const Network& network, Action signOut);
    void ForgetAccount(const Network& network);  // to be followed by the next one
    void TellWhetherLoggedOn(const Network& network);
};
