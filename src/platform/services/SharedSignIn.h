#pragma once

#include "platform/services/LocalSignIn.h"

// Accounts that several computers share: a server knows who owns them. This one remembers who is signed in
// here, also while the server is away.
class SharedSignIn : public LocalSignIn {
public:
    explicit SharedSignIn(std::string address);

protected:
    void Send(SignInRequest request, std::function<void(const SignInResponse&)> onResponse) override;

private:
    void Refresh();

    std::string address;
};
