/*
 * Declares the Google side of signing in: events from the queue and sign-in results have a private
 * handler each, and the static Google record tells the shared steps of SocialAdapter which network
 * they deal with.
 */
#pragma once

#include "accounts/signin/SocialAdapter.h"
#include "core/engine/Logger.h"

struct EventItem;

// Signs the player in with a Google account.
class GoogleManager : public SocialAdapter {
public:
    GoogleManager() { Log("Google Manager created..."); }
    void Login();
    void LogOut();  // after a confirmation

    void Initialize() override;
    std::string ToString() const override { return "GoogleManager"; }

private:
    static constexpr Logger Log{"[GoogleManager]."};

    static const Network Google;
    void OnEventCalled(EventItem& item);
    void OnSignedIn(ServiceResult result, SocialUser user);
    void SignOut();
};
