/*
 * Connects the game to the Facebook service: starting it, signing in and out, reporting a liked
 * page and inviting friends. Each service call answers through a callback, so a sign-in runs from
 * Login to OnSignedIn, which stores the account, asks for the likes and tells the listeners. An
 * invitation without a sign-in takes the same path, with invitesAfterSignIn carrying the wish
 * across it. Requests also arrive by name through the event queue.
 */
#include "accounts/signin/FacebookManager.h"

#include <algorithm>

#include "accounts/UserManager.h"
#include "accounts/invites/InviteManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/base/Time.h"
#include "platform/data/LocalizedString.h"
#include "platform/reflect/Json.h"
#include "platform/services/Services.h"
#include "platform/text/Url.h"
#include "platform/web/Web.h"

// Gives the shared adapter code the player's getter and setter for this network's logged-on mark.
const SocialAdapter::Network FacebookManager::Facebook = {SocialAccountType::Facebook, "Facebook", "Facebook",
                                                          &PlayerManager::IsFacebookLoggedOn,
                                                          &PlayerManager::SetFacebookLoggedOn};

// ---- The start

void FacebookManager::Initialize() {
    G::EventQueue().OnEventCalled += {this, &FacebookManager::OnEventCalled};
    // Under the network's own screens the game stands still.
    auto onShown = [](bool isShown) { Time::SetScale(isShown ? 1 : 0); };
    // The flag speaks of the game, not of the network's screen: true lets time run again.
    Services::Facebook().Start({this, &FacebookManager::OnStarted}, onShown);
}

void FacebookManager::OnStarted(ServiceResult result) {
    if (!result.Succeeded()) {
        Log("Failed to Initialize the Facebook SDK");
        return GiveUp();
    }
    Services::Facebook().ActivateApp();
    Log("Facebook Activated...");
    // The answer comes by callback, so requestId may still be empty when ReportReady tells the
    // others.
    Services::Facebook().GetAppLink({this, &FacebookManager::OnAppLink});
    ReportReady();
}

// "...&request_ids=1,2&..."
void FacebookManager::OnAppLink(std::string address) {
    const std::string name = "request_ids=";
    // Unescaped before the search, since the name could otherwise hide as "request_ids%3D".
    std::string link = UnescapeUrl(address);
    size_t start = link.find(name);
    if (start == std::string::npos) return;
    start += name.size();
    // Keeps the first ID only: "request_ids=1,2&x=3" gives "1". With no separator behind it, the
    // length exceeds what is left, and substr takes everything to the end.
    requestId = link.substr(start, link.find_first_of("&,", start) - start);
}

void FacebookManager::OnEventCalled(EventItem& item) {
    if (item.EventName != "DoFacebookLogin" && item.EventName != "DoFacebookLogout") return;
    item.Done = true;
    // The logout event signs out at once, without the question that LogOut asks.
    item.EventName == "DoFacebookLogin" ? Login() : SignOut();
}

// ---- Signing in and out

void FacebookManager::Login() {
    for (const char* permission : {"public_profile", "email"}) Log("perms : ", permission);
    if (Usable()) return Services::Facebook().SignIn({this, &FacebookManager::OnSignedIn});
    // A service that did not start is treated as a failed sign-in, so that listeners still hear
    // OnCancelled and a waiting invitation is dropped.
    OnSignedIn(ServiceResult::Failed("it could not be started"), {});
}

void FacebookManager::OnSignedIn(ServiceResult result, SocialUser user) {
    // Read and cleared before anything can return, so a sign-in that fails does not leave an
    // invitation to pop up after a later one.
    bool invites = std::exchange(invitesAfterSignIn, false);
    if (!result.Error().empty()) Log("Facebook.Error : ", result.Error());
    // A result that succeeded can be refused here as well; for the listeners both cases are a
    // cancelled sign-in.
    if (!TakeSignIn(Facebook, result, user)) {
        Log(result.Succeeded() ? "Facebook.ResultList null" : "User cancelled login");
        return OnCancelled();
    }
    Log("Facebook.RawResult : ", user);
    if (user.Name.empty()) Log("Facebook.ResultList name null");
    if (user.Email.empty()) Log("Facebook.ResultList email null");
    Services::Facebook().GetLikedPages({this, &FacebookManager::OnLikesKnown});
    TellWhetherLoggedOn(Facebook);
    if (invites) Invite();
}

void FacebookManager::OnLikesKnown(ServiceResult result, std::vector<std::string> pages) {
    if (!result.Succeeded()) return Log("THIS FACEBOOK ACCOUNT DOESN'T HAVE user_likes PERMISSION....");
    // ReportLike sends the player's user ID, so it waits for the game's own login. The pages are
    // captured by copy because this call is over by then.
    G::User().OnLoggedOnHook({this, [=, this] { ReportLike(pages); }});
}

// The player's own record follows at the next login.
void FacebookManager::ReportLike(std::vector<std::string> likedPages) {
    Log("processLikes : ", likedPages.size());
    // std::erase returns how many empty IDs it removed, so this is logged once however many there
    // were.
    if (std::erase(likedPages, "") > 0) Log("Not valid !!!");
    // No match gives false, which is sent too, so the record also learns that the page is not
    // liked.
    bool isPageLiked = std::ranges::count(likedPages, G::GameConfig().FacebookPageID()) > 0;
    Log("PageLiked : ", isPageLiked);
    UpdateFacebookLikeRequest request;
    request.Data.PageLiked = isPageLiked;
    request.Query.UserId = G::User().UserID();
    auto onResponse = [](const APIResponse<Table<UserSave>>& response) {
        if (!response.Succeeded()) return Log.Error("Failed to update : ", response.ResponseDesc);
        for (const auto& user : response.MessageBody) Log("UPDATED : ", *user);
        Log("updateLikeStatus success ...");
    };
    APITools::InvokeAPIAsync<Table<UserSave>>(request, {this, onResponse});
}

void FacebookManager::LogOut() {
    AskToSignOut(Facebook, {this, &FacebookManager::SignOut});
}

void FacebookManager::SignOut() {
    // The service goes first: if it throws, the steps after it are skipped and the account is not
    // forgotten. The listeners are told last, when the record has already changed.
    TryRun("[FacebookManager].Exception caught on Logout ", [this] {
        Services::Facebook().SignOut();
        ForgetAccount(Facebook);
        Log("Event called, refreshing login status !!!");
        TellWhetherLoggedOn(Facebook);
    });
}

// ---- Inviting friends

void FacebookManager::Invite() {
    if (!Usable() || !Services::Facebook().IsSignedIn()) {
        // Must be set before Login, which can call OnSignedIn at once when the service is not
        // usable; set afterwards, the flag would survive that failure.
        invitesAfterSignIn = true;
        return Login();
    }
    auto translate = [](const char* entry, Variants arguments = {}) {
        return LocalizedString("String-Login", entry, std::move(arguments)).Fetch().text;
    };
    // Two lines, with the player's referral link put in place of {0}.
    std::string message =
        translate("Play Thornwake !!!") + "\n" + translate("Click here {0}", {G::User().ReferralLink()});
    Services::Facebook().InviteFriends(message, translate("Let's play!"),
                                       {this, &FacebookManager::OnFriendsInvited});
}

void FacebookManager::OnFriendsInvited(ServiceResult result, std::vector<std::string> friends) {
    // Asked before Succeeded, so that a player who changed their mind is not logged as an error.
    if (result.IsCancelled())
        Log("Cancelled Response:\n");
    else if (!result.Succeeded())
        Log("Error Response:\n", result.Error());
    else if (friends.empty())
        Log("Empty Response\n");
    else
        Log("Success Response:\n", friends.size());
    if (!friends.empty()) G::Invite().Invite(SocialAccountType::Facebook, friends);
    // Raised for every outcome, so whoever waits for the end of an invitation must look at the
    // result.
    OnInviteFinished(result);
}

Routine FacebookManager::GetPlayersFriendNextPage(FBGraphResult page,
                                                  Callback<std::vector<std::string>> onFinished,
                                                  Callback<std::string> onError) {
    // The page is a parameter by value and lives in the routine, so the caller's own may be gone
    // while a request is under way.
    std::vector<std::string> ids;
    while (true) {
        for (const FBUser& user : page.data) ids.push_back(user.id);
        if (page.paging.next.empty()) break;

        WebRequestPtr request = Web::Get(page.paging.next);
        co_await request;
        std::string error = request->Error();
        try {
            // The page is replaced only by an answer that arrived and could be read; its new next
            // address then drives the loop.
            if (error.empty()) page = ReadJson<FBGraphResult>(request->Body());
        } catch (const JsonError& damage) {
            error = damage.what();
        }
        if (!error.empty()) {
            // One bad page fails the whole run: the IDs of the earlier pages are not handed out.
            onError(error);
            co_return;
        }
    }
    onFinished(ids);
}
