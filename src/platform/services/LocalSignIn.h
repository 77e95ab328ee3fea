#pragma once

#include "platform/services/FakeService.h"
#include "platform/services/SignInUsers.h"
#include "platform/services/StateFile.h"

// Accounts on this computer. There is one for each provider, whatever the credential says beside it.
class LocalSignIn : public SignInService, public FakeService {
public:
    LocalSignIn();
    void AddUser(SignedInUser user);  // an account that exists already; signing in with its provider finds it

    void CheckDependencies(Callback<std::string> done) override;  // a scripted failure names the status
    const SignedInUser* CurrentUser() const override;
    void GetGameCenterCredential(Callback<ServiceResult, Credential> done) override;
    void SignInAnonymously(Callback<ServiceResult> done) override;
    void SignIn(Credential credential, Callback<ServiceResult> done) override;
    void Link(Credential credential, Callback<ServiceResult> done) override;
    void Unlink(std::string provider, Callback<ServiceResult> done) override;
    void GetProviders(std::string email, Callback<ServiceResult, std::vector<std::string>> done) override;
    void DeleteUser(Callback<ServiceResult> done) override;
    void SignOut() override;

protected:
    // As its file has it: all users of this computer, and who is signed in.
    struct Accounts : SignInUsers {
        using Super = SignInUsers;
        std::string current;  // ID
        FIELDS(current)
    };

    struct AccountChange {
        SignInRequest::Step step;
        std::string provider;
        Callback<ServiceResult> done;
    };
    void Change(AccountChange change);
    // Calls back synchronously, or later when a server responds.
    virtual void Send(SignInRequest request, std::function<void(const SignInResponse&)> onResponse);

    Accounts accounts;

private:
    // Records the call of `method` and makes the change, unless the test said otherwise.
    void RespondWith(AccountChange change, std::string method, Variants arguments);
    void SendNext();
    void TakeResponse(const std::string& formerId, const SignInResponse& response,
                      const Callback<ServiceResult>& done);
    void ChangeUser(const SignedInUser& user);
    void Save();

    StateFile file{"sign-in"};
    std::deque<AccountChange> queuedChanges;  // sent one by one, as each builds on what the former changed
    bool isRequestPending = false;
    bool isSaveDue = false;  // the disk had no room
};
