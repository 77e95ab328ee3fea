#pragma once

#include "accounts/signin/FBGraphResult.h"
#include "accounts/signin/SocialAdapter.h"
#include "core/engine/Logger.h"
#include "platform/routine/Routine.h"

struct EventItem;

// Signs the player in with a Facebook account, and invites friends there.
class FacebookManager : public SocialAdapter {
public:
    void Login();
    void LogOut();  // after a confirmation

    // The player chooses friends, and signs in first if need be: then it can also end with OnCancelled.
    void Invite();
    Event<ServiceResult> OnInviteFinished;

    // Gives the IDs of everybody on this page and on all that follow, or says what went wrong.
    static Routine GetPlayersFriendNextPage(FBGraphResult page, Callback<std::vector<std::string>> onFinished,
                                            Callback<std::string> onError);

    std::string requestId;  // of the invitation that led to the game; empty: none did

    void Initialize() override;
    std::string ToString() const override { return "FacebookManager"; }

private:
    static constexpr Logger Log{"[FacebookManager]."};

    static const Network Facebook;
    void OnStarted(ServiceResult result);
    void OnAppLink(std::string address);
    void OnEventCalled(EventItem& item);

    void OnSignedIn(ServiceResult result, SocialUser user);
    void OnLikesKnown(ServiceResult result, std::vector<std::string> pages);
    void ReportLike(std::vector<std::string> likedPages);
    void SignOut();

    void OnFriendsInvited(ServiceResult result, std::vector<std::string> friends);

    bool invitesAfterSignIn = false;
};
