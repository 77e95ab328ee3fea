#include "OnlineServices.h"

#include <algorithm>

#include "ApiError.h"
#include "Limits.h"
#include "Secret.h"
#include "User.h"

static const std::string signIn = "sign-in", users = "users";

JsonResponse OnlineServices::Handle(const std::string& service, const Json& request,
                                    const std::string& authToken) {
    if (service == "database") return std::make_shared<std::string>(HandleDatabase(request, authToken));
    if (service != signIn) return nullptr;
    SignInRequest signInRequest;
    ReadJson(request, signInRequest);
    return std::make_shared<std::string>(WriteJson(HandleSignIn(signInRequest, authToken)));
}

// ---- Authorization

void OnlineServices::Authorize(const std::string& userId, const std::string& authToken) {
    if (userId.empty()) return;
    auto user = saved.Read<User>(users, userId);
    if (user.IsDeleted) throw ApiError(APIResult::Deleted, "the user is deleted");
    if (std::ranges::count(user.Proofs, Sha256Of(authToken))) return;
    // Who uses an ID first is a new player.
    if (authToken.empty() || saved.IsKnown(users, userId))
        throw ApiError(APIResult::Unauthorized, "the player has not signed in there");
    GrantAccess(userId, authToken);
}

void OnlineServices::GrantAccess(const std::string& userId, const std::string& authToken) {
    auto user = saved.Read<User>(users, userId);
    std::string digest = Sha256Of(authToken);
    if (authToken.empty() || std::ranges::count(user.Proofs, digest)) return;
    user.UserId = userId;
    user.Proofs.push_back(digest);
    if (user.Proofs.size() > Limits::Devices) user.Proofs.erase(user.Proofs.begin());
    saved.Write(users, userId, user);
}

// ---- The sign-in service

// There is one account for each network, so its name is the credential.
static bool HaveAccountInCommon(const SignedInUser* known, const SignedInUser& asking) {
    return known && std::ranges::find_first_of(known->Providers, asking.Providers) != known->Providers.end();
}

SignInResponse OnlineServices::HandleSignIn(const SignInRequest& request, const std::string& authToken) {
    using Step = SignInRequest::Step;
    static const std::string networks[] = {"facebook.com", "google.com", "apple.com", "gc.apple.com"};
    bool addsAccount = request.step == Step::SignIn || request.step == Step::Link;
    if (addsAccount && !std::ranges::count(networks, request.provider))
        return {.error = "there is no such network", .user = request.user};

    auto accounts = saved.Read<SignInUsers>(signIn, users);
    // The list of the day before, or of a former server, may still know who is deleted.
    std::erase_if(accounts.users, [&](auto& user) {
        return std::ranges::count(user.Providers, request.provider) &&
               saved.Read<User>(users, user.Id).IsDeleted;
    });
    const std::string& id = request.user.Id;
    try {
        if (request.step == Step::Refresh && HaveAccountInCommon(accounts.Find(id), request.user))
            GrantAccess(id, authToken);
        if (request.step != Step::SignIn) Authorize(id, authToken);
    } catch (const ApiError& error) {
        // Idempotent: the response to the first request may have been lost. Otherwise the user stays
        // until the login has said why: after a mere sign-out the device would keep the game.
        if (error.code == APIResult::Deleted && request.step == Step::Delete) return {};
        // A device that has lost its auth token goes on with its game as a new guest.
        if (request.step == Step::Refresh && error.code != APIResult::Deleted && !authToken.empty())
            return {.user = {.Id = SignInUsers::MakeId(), .IsAnonymous = true}};
        return {.error = error.what(), .user = request.user};
    }
    SignInResponse response = accounts.Handle(request);
    if (!response.error.empty()) return response;
    saved.Write(signIn, users, accounts);
    if (request.step == Step::SignIn) GrantAccess(response.user.Id, authToken);
    if (request.step == Step::Delete) {
        DeleteGuestGames(accounts, authToken);
        saved.DeletePlayer(id);
        saved.Write(users, id, User{.IsDeleted = true});  // other devices may still know the ID
    }
    return response;
}

// Those of guests who played on this device before: nobody can sign in as one of them again. The device keeps
// its own copy for the next guest. And the IDs stay theirs: another device, restored from a backup of this
// one, may still play as such a guest, and then saves the game here anew.
void OnlineServices::DeleteGuestGames(const SignInUsers& accounts, const std::string& authToken) {
    const std::string thisDevice = Sha256Of(authToken);
    for (const SavedData::Row& row : saved.Run("SELECT name FROM saved WHERE device = ?", {thisDevice})) {
        const std::string& userId = row[0];
        auto user = saved.Read<User>(users, userId);
        // Should the sign-in service ever lose its list, its players still have their linked accounts.
        bool isGuest = !accounts.Find(userId) && user.Accounts.empty();
        if (user.Proofs.size() > 1 || !isGuest) continue;
        saved.Delete("games", userId);
        saved.Delete("OnlineUserData/Users", userId);
        user.DeviceId.clear();
        saved.Write(users, userId, user);
    }
}
