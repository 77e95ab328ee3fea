#pragma once

#include <string>

// Who plays, as far as saving has to know. The UserManager is the one.
class CloudUser {
public:
    virtual bool IsKnown() const = 0;        // or it is known that nobody plays yet
    virtual std::string UserID() const = 0;  // empty while nobody is signed in, and until it is known
    bool IsLoggedOn() const { return !UserID().empty(); }

    // False from a sign-in until the server has agreed that the player plays here, and for good once another
    // device has taken over. What lies in the cloud may be newer then.
    virtual bool MayUpload() const = 0;
    virtual void LoginHere() = 0;  // asks the server for that, and tells the player when it refuses
    bool IsRefreshing = false;  // an account is being linked or switched: nothing goes to the cloud meanwhile

protected:
    ~CloudUser() = default;
};
