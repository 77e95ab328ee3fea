#pragma once

#include "platform/services/SignInService.h"

// The request of a device to the sign-in service, and the response.
struct SignInRequest {
    MEMBER_ENUM(Step, Refresh, SignIn, Link, Unlink, Delete)

    Step step = Step::Refresh;
    std::string provider;
    SignedInUser user;  // who is signed in there; without an ID nobody
    FIELDS(step, provider, user)
};
struct SignInResponse {
    std::string error;  // empty when it worked
    bool isTaken = false;
    SignedInUser user;  // who is signed in there from now on
    FIELDS(error, isTaken, user)
};

// Everybody who has an account of a network. Such an account belongs to one user at a time; all others are
// guests.
class SignInUsers {
public:
    static std::string MakeId();
    SignInResponse Handle(const SignInRequest& request);
    const SignedInUser* Find(const std::string& id) const;
    SignedInUser FindOwner(const std::string& provider) const;  // of that network's account

    std::vector<SignedInUser> users;
    FIELDS(users)

private:
    SignedInUser Apply(const SignInRequest& request);
};
