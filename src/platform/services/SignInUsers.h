#pragma once

#include "platform/services/SignInService.h"

// What a device asks of whoever knows all users, and what it hears.
struct SignInQuestion {
    MEMBER_ENUM(Step, Refresh, SignIn, Link, Unlink, Delete)

    Step step = Step::Refresh;
    std::string provider;
    SignedInUser user;  // who is signed in there; without an ID nobody
    // Users of this device from before it asked for the first time.
    std::vector<SignedInUser> others;
    FIELDS(step, provider, user, others)
};
struct SignInAnswer {
    std::string error;  // empty when it worked
    bool isTaken = false;
    SignedInUser user;  // who is signed in there from now on
    FIELDS(error, isTaken, user)
};

// Everybody who has signed in with an account of a network. Such an account belongs to one user at a time.
class SignInUsers {
public:
    static std::string MakeId();
    SignInAnswer Answer(const SignInQuestion& question);
    void Add(SignedInUser user);  // unless it is known, with those of its accounts that nobody else has
    const SignedInUser* Find(const std::string& id) const;
    bool IsDeleted(const std::string& id) const;

    std::vector<SignedInUser> users;
    std::vector<std::string> deleted;  // IDs: other devices may still know them
    FIELDS(users, deleted)

private:
    SignedInUser Ask(const SignInQuestion& question);
    SignedInUser* FindByProvider(const std::string& provider);
    SignedInUser SignIn(const std::string& provider);
    SignedInUser Link(SignedInUser& user, const std::string& provider);
    SignedInUser Unlink(SignedInUser& user, const std::string& provider);
    SignedInUser Delete(const std::string& id);
};
