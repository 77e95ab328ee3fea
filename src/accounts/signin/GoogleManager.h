#pragma once

#include "accounts/signin/SocialAdapter.h"

struct EventItem;

// Signs the player in with a Google account.
class GoogleManager : public SocialAdapter {
public:
    void Login();
    void LogOut();  // after a question

    void Initialize() override;
    std::string ToText() const override { return "GoogleManager"; }

private:
    static const Network Google;
    void OnEventCalled(EventItem& item);
    void OnSignedIn(ServiceResult result, SocialUser user);
    void SignOut();
};
