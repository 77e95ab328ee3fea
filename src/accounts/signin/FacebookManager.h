#pragma once

#include "accounts/signin/SocialAdapter.h"
#include "core/engine/NamedLog.h"

struct EventItem;

// Signs the player in with a Facebook account, and invites friends there.
class FacebookManager : public SocialAdapter {
public:
    void Login();
    void LogOut();  // after a question

    // The player chooses friends, and signs in first if need be: then it can also end with OnCancelled.
    void Invite();
    Event<ServiceResult> OnInviteFinished;

    std::string requestId;  // of the invitation that led to the game; empty: none did

    void Initialize() override;
    std::string ToText() const override { return "FacebookManager"; }

private:
    static constexpr NamedLog Log{"[FacebookManager]."};

    static const Network Facebook;
    void OnStarted(ServiceResult result);
    void OnAppLink(std::string address);
    void OnEventCalled(EventItem& item);

    void OnSignedIn(ServiceResult result, SocialUser user);
    void OnLikesKnown(ServiceResult result, std::vector<std::string> pages);
    void ReportLike(bool isPageLiked);
    void SignOut();

    void OnFriendsInvited(ServiceResult result, std::vector<std::string> friends);

    bool invitesAfterSignIn = false;
};
