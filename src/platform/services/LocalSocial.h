#pragma once

#include "platform/services/SocialService.h"
#include "platform/services/StandIn.h"

// One made-up account for each network. The player is signed in at once; a test may say otherwise.
template <class Service>
class LocalSocial : public Service, public StandIn {
public:
    explicit LocalSocial(SocialUser user) : user(std::move(user)) {}
    SocialUser user;

    void SignIn(Callback<ServiceResult, SocialUser> done) override {
        Answer("SignIn", {}, [=, this](const ServiceResult& result) {
            isSignedIn = result.Succeeded();
            done(result, isSignedIn ? user : SocialUser());
        });
    }
    bool IsSignedIn() const override { return isSignedIn; }
    void SignOut() override {
        Record("SignOut");
        isSignedIn = false;
    }

private:
    bool isSignedIn = false;
};

class LocalGoogle : public LocalSocial<GoogleService> {
public:
    LocalGoogle();
    void Configure(std::string) override { Record("Configure"); }
};

class LocalFacebook : public LocalSocial<FacebookService> {
public:
    LocalFacebook();
    std::vector<std::string> friends;  // whom the player invites
    std::string appLink;

    void Start(Callback<ServiceResult> done, Callback<bool> onShown) override;
    bool IsStarted() const override { return isStarted; }
    void ActivateApp() override { Record("ActivateApp"); }
    void GetAppLink(Callback<std::string> done) override;
    void GetLikedPages(Callback<ServiceResult, std::vector<std::string>> done) override;
    void InviteFriends(std::string message, std::string title,
                       Callback<ServiceResult, std::vector<std::string>> done) override;

private:
    bool isStarted = false;
};
