#include "accounts/signin/FacebookManager.h"

#include <algorithm>

#include "accounts/UserManager.h"
#include "accounts/invites/InviteManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/base/Time.h"
#include "platform/data/LocalizedString.h"
#include "platform/services/Services.h"
#include "platform/text/Url.h"

const SocialAdapter::Network FacebookManager::Facebook = {SocialAccountType::Facebook, "Facebook", "Facebook",
                                                          &PlayerManager::IsFacebookLoggedOn,
                                                          &PlayerManager::SetFacebookLoggedOn};

// ---- The start

void FacebookManager::Initialize() {
    G::EventQueue().OnEventCalled += {this, &FacebookManager::OnEventCalled};
    // Under the network's own screens the game stands still.
    auto onShown = [](bool isShown) { Time::SetScale(isShown ? 1 : 0); };
    Services::Facebook().Start({this, &FacebookManager::OnStarted}, onShown);
}

void FacebookManager::OnStarted(ServiceResult result) {
    if (!result.Succeeded()) {
        Log("Failed to Initialize the Facebook SDK");
        return GiveUp();
    }
    Services::Facebook().ActivateApp();
    Services::Facebook().GetAppLink({this, &FacebookManager::OnAppLink});
    ReportReady();
}

// "...&request_ids=1,2&..."
void FacebookManager::OnAppLink(std::string address) {
    const std::string name = "request_ids=";
    std::string link = UnescapeUrl(address);
    size_t start = link.find(name);
    if (start == std::string::npos) return;
    start += name.size();
    requestId = link.substr(start, link.find_first_of("&,", start) - start);
}

void FacebookManager::OnEventCalled(EventItem& item) {
    if (item.EventName != "DoFacebookLogin" && item.EventName != "DoFacebookLogout") return;
    item.Done = true;
    item.EventName == "DoFacebookLogin" ? Login() : SignOut();
}

// ---- Signing in and out

void FacebookManager::Login() {
    if (Usable()) return Services::Facebook().SignIn({this, &FacebookManager::OnSignedIn});
    OnSignedIn(ServiceResult::Failed("it could not be started"), {});
}

void FacebookManager::OnSignedIn(ServiceResult result, SocialUser user) {
    bool invites = std::exchange(invitesAfterSignIn, false);
    if (!TakeAnswer(Facebook, result, user)) return OnCancelled();

    Services::Facebook().GetLikedPages({this, &FacebookManager::OnLikesKnown});
    TellWhetherLoggedOn(Facebook);
    if (invites) Invite();
}

void FacebookManager::OnLikesKnown(ServiceResult result, std::vector<std::string> pages) {
    if (!result.Succeeded()) return Log("No list of liked pages : ", result.Error());
    bool isPageLiked = std::ranges::count(pages, G::GameConfig().FacebookPageID()) > 0;
    G::User().OnLoggedOnHook({this, [=, this] { ReportLike(isPageLiked); }});
}

// The player's own record follows at the next login.
void FacebookManager::ReportLike(bool isPageLiked) {
    UpdateFacebookLikeRequest request;
    request.Data.PageLiked = isPageLiked;
    request.Query.UserId = G::User().UserID();
    auto onReply = [](const APIResponse<Table<UserSave>>& reply) {
        if (reply.ResponseCode != 0)
            CDebug::LogError("[FacebookManager].Failed to update : ", reply.ResponseDesc);
    };
    APITools::InvokeAPIAsync<Table<UserSave>>(request, {this, onReply});
}

void FacebookManager::LogOut() {
    AskToSignOut(Facebook, {this, &FacebookManager::SignOut});
}

void FacebookManager::SignOut() {
    Services::Facebook().SignOut();
    ForgetAccount(Facebook);
}

// ---- Inviting friends

void FacebookManager::Invite() {
    if (!Usable() || !Services::Facebook().IsSignedIn()) {
        invitesAfterSignIn = true;
        return Login();
    }
    // Who has no link of their own to share leads the friends to the store.
    std::string link = G::User().ReferralLink();
    if (link.empty()) link = G::GameConfig().StoreUrl();
    auto translate = [](const char* entry, Variants arguments = {}) {
        return LocalizedString("String-Login", entry, std::move(arguments)).Fetch().text;
    };
    std::string message = translate("Play Thornwake !!!") + "\n" + translate("Click here {0}", {link});
    Services::Facebook().InviteFriends(message, translate("Let's play!"),
                                       {this, &FacebookManager::OnFriendsInvited});
}

void FacebookManager::OnFriendsInvited(ServiceResult result, std::vector<std::string> friends) {
    Log("Invited : ", friends.size(), ", ", result.IsCancelled() ? "cancelled" : result.Error());
    if (!friends.empty()) G::Invite().Invite(SocialAccountType::Facebook, friends);
    OnInviteFinished(result);
}
