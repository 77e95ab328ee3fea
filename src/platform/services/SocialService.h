#pragma once

#include "platform/reflect/TypeInfo.h"
#include "platform/services/ServiceResult.h"

// The player's account at a social network. What the network keeps to itself is empty.
struct SocialUser {
    std::string Id;
    std::string Name;
    std::string Email;
    // The credential for SignInService, whichever the network gives. Secrets: neither saved nor logged.
    std::string Token, RawNonce;

    FIELDS(Id, Name, Email)
};

// Asks the player to sign in at a social network, over the game.
class SocialService {
public:
    virtual ~SocialService() = default;

    virtual void SignIn(Callback<ServiceResult, SocialUser> done) = 0;
    virtual bool IsSignedIn() const = 0;  // also from an earlier run, whoever played then
    virtual void SignOut() = 0;
};

class GoogleService : public SocialService {
public:
    virtual void Configure(std::string webClientId) = 0;  // before the first sign-in
};

class FacebookService : public SocialService {
public:
    // Once a run, before all else. `onShown` gets false when the network's own screens cover the game, and
    // true when they are gone.
    virtual void Start(Callback<ServiceResult> done, Callback<bool> onShown) = 0;
    virtual void ActivateApp() = 0;                           // counts a start of the game
    virtual void GetAppLink(Callback<std::string> done) = 0;  // the deep link that opened the game, if any
    // IDs of the pages that the player likes. Fails when the player did not allow it.
    virtual void GetLikedPages(Callback<ServiceResult, std::vector<std::string>> done) = 0;
    // The player chooses friends and sends them the message. Gives the friends' IDs.
    virtual void InviteFriends(std::string message, std::string title,
                               Callback<ServiceResult, std::vector<std::string>> done) = 0;
};
