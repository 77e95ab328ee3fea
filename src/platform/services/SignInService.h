#pragma once

#include "platform/base/Event.h"
#include "platform/reflect/TypeInfo.h"
#include "platform/services/ServiceResult.h"

// The player's account at the sign-in service.
struct SignedInUser {
    std::string Id;
    std::string Name;
    std::string Email;
    bool IsAnonymous = false;
    std::vector<std::string> Providers;  // "google.com", ... in the order they were added
    FIELDS(Id, Name, Email, IsAnonymous, Providers)

    std::string ProviderId() const { return Providers.empty() ? "" : Providers.front(); }
};

// What a social sign-in hands over to authenticate the player. Only the provider may be saved or logged.
struct Credential {
    std::string Provider;  // "facebook.com", "google.com", "apple.com", "gc.apple.com" for the Game Center
    std::string IdToken;
    std::string AccessToken;
    std::string RawNonce;
    FIELDS(Provider)
};

// Signs the player in. The user is kept from one run to the next.
class SignInService {
public:
    virtual ~SignInService() = default;

    // Gives a status by name; only with "Available" can the rest be used.
    virtual void CheckDependencies(Callback<std::string> done) = 0;

    virtual const SignedInUser* CurrentUser() const = 0;  // null when nobody is signed in
    Event<> OnUserChanged;  // also when it is the same one, whose accounts may be others by now

    // That of the player in the phone's Game Center; the other social sign-ins bring theirs along.
    virtual void GetGameCenterCredential(Callback<ServiceResult, Credential> done) = 0;

    virtual void SignInAnonymously(Callback<ServiceResult> done) = 0;
    virtual void SignIn(Credential credential, Callback<ServiceResult> done) = 0;
    // Adds another way to sign in to the current user.
    virtual void Link(Credential credential, Callback<ServiceResult> done) = 0;
    virtual void Unlink(std::string provider, Callback<ServiceResult> done) = 0;
    virtual void GetProviders(std::string email, Callback<ServiceResult, std::vector<std::string>> done) = 0;
    virtual void DeleteUser(Callback<ServiceResult> done) = 0;
    virtual void SignOut() = 0;
};
