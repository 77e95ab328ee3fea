/*
 * Plays a social network that has a single account. The template does the work for whichever
 * service interface it is given: a successful SignIn sets isSignedIn and writes it to a file, from
 * which the next run takes it up again, and SignOut clears it at once without waiting for a
 * response. The classes below add an account and what their interface has besides.
 */
#pragma once

#include "platform/services/FakeService.h"
#include "platform/services/SocialService.h"
#include "platform/services/StateFile.h"

// One made-up account for each network. The player is signed in after a moment, as if there had been a screen
// to fill in; a test may say otherwise.
template <class Service>
class LocalSocial : public Service, public FakeService {
public:
    LocalSocial(const std::string& network, SocialUser user) : user(std::move(user)), file(network) {
        Always("SignIn", {}, 1_s);
        // Only the exact text that SetSignedIn writes counts; with anything else the player starts
        // signed out.
        file.Read([this](const std::string& text) { isSignedIn = text == "true"; });
    }
    // Read when the response comes, so a change made after the call to SignIn still counts.
    SocialUser user;

    void SignIn(Callback<ServiceResult, SocialUser> done) override {
        Respond("SignIn", {}, [=, this](const ServiceResult& result) {
            // Set before done is called, so IsSignedIn is already true in the callback. A failure
            // leaves the state alone: who was signed in stays so.
            if (result.Succeeded()) SetSignedIn(true);
            done(result, result.Succeeded() ? user : SocialUser());
        });
    }
    bool IsSignedIn() const override { return isSignedIn; }
    void SignOut() override {
        Record("SignOut");
        SetSignedIn(false);
    }

private:
    void SetSignedIn(bool value) {
        isSignedIn = value;
        file.Write(value ? "true" : "false");
    }

    bool isSignedIn = false;
    StateFile file;
};

class LocalGoogle : public LocalSocial<GoogleService> {
public:
    LocalGoogle();
    // Only the call is recorded, without its argument.
    void Configure(std::string) override { Record("Configure"); }
};

class LocalAppleID : public LocalSocial<SocialService> {
public:
    LocalAppleID();
};

class LocalGameCenter : public LocalSocial<SocialService> {
public:
    LocalGameCenter();
};

class LocalFacebook : public LocalSocial<FacebookService> {
public:
    LocalFacebook();
    std::vector<std::string> friends;  // whom the player invites
    std::vector<std::string> likedPages;
    std::string appLink;

    void Start(Callback<ServiceResult> done, Callback<bool> onShown) override;
    void SignIn(Callback<ServiceResult, SocialUser> done) override;
    void ActivateApp() override { Record("ActivateApp"); }
    void GetAppLink(Callback<std::string> done) override;
    void GetLikedPages(Callback<ServiceResult, std::vector<std::string>> done) override;
    void InviteFriends(std::string message, std::string title,
                       Callback<ServiceResult, std::vector<std::string>> done) override;

private:
    // Set by Start; gets false when a screen of the network covers the game and true when it is
    // gone.
    Callback<bool> onShown;
};
