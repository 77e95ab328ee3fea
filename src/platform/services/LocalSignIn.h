#pragma once

#include "platform/services/KeptFile.h"
#include "platform/services/SignInService.h"
#include "platform/services/StandIn.h"

// Accounts on this computer. There is one for each provider, whatever the credential says beside it.
class LocalSignIn : public SignInService, public StandIn {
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

private:
    struct Accounts {
        std::string current;  // ID
        std::vector<SignedInUser> users;
        FIELDS(current, users)
    };

    SignedInUser* Find(const std::string& id);
    SignedInUser* FindByProvider(const std::string& provider);
    std::string Create(std::vector<std::string> providers);  // gives the ID
    void ChangeUser(const std::string& id);
    void Save() const;

    // Runs `change` when the script lets the call succeed; an error it throws makes the call fail.
    void Change(std::string method, Variants arguments, const std::function<void()>& change,
                const Callback<ServiceResult>& done);

    KeptFile file{"sign-in"};
    Accounts accounts;
};
