/*
 * Signs players in and out, links and unlinks their social accounts, and deletes accounts together
 * with their online data. Requests go to the sign-in service, and their outcomes are posted to the
 * event queue rather than returned. Who is signed in is tracked apart from that: OnUserChanged
 * compares the service's user with _user and posts the login and logout events. SetUpAuth has to
 * run first, since it connects OnUserChanged to the service, and Logout refuses to work before it.
 */
#include <algorithm>

#include "backend/FirebaseManager.h"
#include "core/config/IGameConfig.h"
#include "platform/data/Preferences.h"
#include "platform/services/Services.h"
#include "platform/text/Utf8.h"

static SignInService& Auth() {
    return Services::SignIn();
}

// ---- Who is signed in

void FirebaseManager::SetUpAuth() {
    // The exchange marks the setup as done on the first call, so that a second call cannot
    // subscribe the handler twice.
    if (std::exchange(_isAuthSetUp, true)) return;
    Log("Setting up Firebase Auth");
    Auth().OnUserChanged += {this, &FirebaseManager::OnUserChanged};
    OnUserChanged();  // the player may still be signed in from an earlier run
}

// Compares IDs alone, with nobody counting as an empty ID. From "a" to nobody gives OnSignedOut
// with "a"; from "a" straight to "b" gives OnSignedIn with "b" and no sign-out for "a". While the
// ID stays the same nothing is posted, and _user keeps the copy it had.
void FirebaseManager::OnUserChanged() {
    const User* current = Auth().CurrentUser();
    Log("onStateChanged : ", GetString(_user ? &*_user : nullptr));
    Log("onStateChanged CurrentUser[", GetString(current), "]");
    if ((current ? current->Id : "") != (_user ? _user->Id : "")) {
        // _user is replaced before either handler runs. Reading former is valid in the sign-out
        // case: with no current user the IDs can differ only if _user held somebody.
        std::optional<User> former = std::exchange(_user, current ? std::optional(*current) : std::nullopt);
        current ? OnSignedIn(*current) : OnSignedOut(*former);
    }
    Log("Firebase.User : ", *this);
}

void FirebaseManager::OnSignedIn(const User& user) {
    Log("User '", user.Id, "' just signed in ...");
    PostEvent("OnLoggedOn", {user});
    const std::string& address = G::GameConfig().DBUrl();
    Log("Setting up Firebase Database : ", address);
    Log("_database : ", address);
}

void FirebaseManager::OnSignedOut(const User& user) {
    Log("User '", user.Id, "' signed out !!!");
    PostEvent("OnLoggedOut", {user});
}

// Only a failure is posted from here. A success shows as a change of user, which OnUserChanged
// reports.
void FirebaseManager::LoginGuest() {
    Log("LoginFirebase : ", GetString(Auth().CurrentUser()));
    if (Auth().CurrentUser()) return;
    Callback<ServiceResult> onCompleted(this, [this](ServiceResult result) {
        if (result.Succeeded()) return;
        LogFailure("LoginFirebase", result);
        PostEvent("OnGuestLoginFailed");
    });
    Auth().SignInAnonymously(onCompleted);
}

void FirebaseManager::Logout() {
    Log("Logout : ", GetString(Auth().CurrentUser()));
    if (!_isAuthSetUp) return LogError("no auth to logout !!!");
    if (Auth().CurrentUser()) isFirebaseAccountDeleted = false;  // the response to a deletion may never come
    // With _user empty, the sign-out below is no change of ID for OnUserChanged, so it would post
    // nothing. Who waits for OnLoggedOut is answered from here, with an empty user.
    if (!_user) PostEvent("OnLoggedOut", {User()});              // the service has lost the player already
    Auth().SignOut();
}

std::string FirebaseManager::GetString(const User* user) {
    if (!user) return "NULL";
    return "{\"UserId\": \"" + user->Id + "\", \"DisplayName\": \"" + user->Name + "\", \"IsAnonymous\": \"" +
           ::ToString(user->IsAnonymous) + "\", \"Email\": \"" + user->Email + "\", \"ProviderId\": \"" +
           user->ProviderId() + "\"}";
}

// ---- Social accounts

void FirebaseManager::ConnectToFirebase(SocialAccountSave account) {
    Log("ConnectToFirebase : ", account);
    // Whether to link or to sign in is decided when the credential arrives, not when it is asked
    // for: a Game Center credential takes time, and the user may have changed by then. The account
    // is captured by value because it must outlast this call.
    auto connect = [=, this](Credential credential) {
        Auth().CurrentUser() ? Link(credential, account) : SignIn(credential, account);
    };
    GetCredential(account, {this, connect});
}

void FirebaseManager::SignInWith(SocialAccountSave account) {
    Log("SignInWith : ", account);
    GetCredential(account, {this, [=, this](Credential credential) { SignIn(credential, account); }});
}

// Facebook, Google and AppleID credentials are built from the saved token, and onKnown runs before
// this returns. Apple leaves the switch and asks the service for a Game Center credential, so
// onKnown runs later. When there is no credential, onKnown is not called; OnConnectCancelled or
// OnAuthFailed is posted instead.
void FirebaseManager::GetCredential(const SocialAccountSave& account, Callback<Credential> onKnown) {
    Log("fetchCredential : ", account.AccountType);
    // Captures by reference, which holds because it is called only inside the switch. The callback
    // for Game Center outlives this method and therefore copies what it needs.
    auto give = [&](const Credential& credential) {
        Log("Credential : ", credential);
        onKnown(credential);
    };
    switch (ParseEnum<SocialAccountType>(account.AccountType)) {
        case SocialAccountType::Facebook:
            return give({.Provider = "facebook.com", .AccessToken = account.Token});
        case SocialAccountType::Google: return give({.Provider = "google.com", .IdToken = account.Token});
        case SocialAccountType::AppleID:
            // Apple's token carries a hash of the nonce; the raw nonce has to go along so that the
            // two can be compared.
            return give({.Provider = "apple.com", .IdToken = account.Token, .RawNonce = account.RawNonce});
        case SocialAccountType::Apple: break;
        default: return OnNoCredential(account);
    }
    Callback<ServiceResult, Credential> onCompleted(
        this, [=, this](ServiceResult result, Credential credential) {
            if (!result.Succeeded())
                return OnAuthFailure("Get Credential", "Get Credential failed", account, result);
            // A request can succeed and still bring an empty credential, which counts as having
            // none.
            if (credential.Provider.empty()) return OnNoCredential(account);
            Log("Get Credential completed  : ", credential.Provider);
            onKnown(credential);
        });
    Auth().GetGameCenterCredential(onCompleted);
}

void FirebaseManager::OnNoCredential(const SocialAccountSave& account) {
    LogError("Credential is null for account type : ", account.AccountType);
    // The account has to be the second parameter, because OnEventCalled reads it from there; the
    // empty Variant holds the user's place.
    PostEvent("OnConnectCancelled", {Variant(), account});
}

// Replaces whoever is signed in, unlike Link, which adds the credential to the present user.
// OnConnected is posted here even if the ID stays the same, when OnUserChanged has nothing to
// report.
void FirebaseManager::SignIn(const Credential& credential, const SocialAccountSave& account) {
    Log("signIn : ", credential);
    Callback<ServiceResult> onCompleted(this, [=, this](ServiceResult result) {
        if (result.Succeeded())
            PostAccountEvent("OnConnected", account);
        else
            OnAuthFailure("SignIn", "SignIn failed", account, result);
    });
    Auth().SignIn(credential, onCompleted);
}

// Needs somebody signed in, as the current user's providers are read without a null check.
// ConnectToFirebase tests that right before the call.
void FirebaseManager::Link(const Credential& credential, const SocialAccountSave& account) {
    Log(GetString(Auth().CurrentUser()), ".LinkWithCredentialAsync(", account.AccountType, ")");
    // Linked already, but the game's server may not know.
    if (std::ranges::count(Auth().CurrentUser()->Providers, credential.Provider))
        return PostAccountEvent("OnConnected", account);
    // An account that belongs to another user gets its own event, apart from other failures, so
    // that the subscriber can offer a different way on, such as SignInWith.
    Callback<ServiceResult> onCompleted(this, [=, this](ServiceResult result) {
        if (result.Succeeded())
            PostAccountEvent("OnConnected", account);
        else if (result.IsTaken())
            PostEvent("OnAccountTaken", {Variant(), account});
        else
            OnAuthFailure("LoginFirebase", "PanelSettingAccount_FirebaseConnectFailed", account, result);
    });
    Auth().Link(credential, onCompleted);
}

// The event's name must begin with "On": the log line skips its first two characters.
void FirebaseManager::PostAccountEvent(const char* event, const SocialAccountSave& account) {
    const User* user = Auth().CurrentUser();
    Log("onFirebase", event + 2, " : ", GetString(user));  // "onFirebaseConnected : "
    // The user is read when the response arrives. If nobody is signed in by then, an empty Variant
    // goes out, which OnEventCalled turns into a default User.
    PostEvent(event, {user ? Variant(*user) : Variant(), account});
}

// A player who gave up needs no message. The service's own message counts when it is the root cause.
void FirebaseManager::OnAuthFailure(const char* step, std::string text, const SocialAccountSave& account,
                                    const ServiceResult& result) {
    if (result.IsCancelled()) {
        LogFailure(step, result);
        return PostEvent("OnConnectCancelled", {Variant(), account});
    }
    LogError("onFirebaseAuthFailed : ", text, ", ", account, ", exc : ", result.Error());
    constexpr size_t ownWords = 2;  // below what called the service, and what that call gave
    // The list runs from the outer message to the inner ones. With three entries, errors[2]
    // replaces the text; with two or fewer, the caller's text stays and goes to the player.
    if (result.errors.size() > ownWords) {
        text = result.errors[ownWords];
        LogError("FirebaseException : ", text);
    }
    PostEvent("OnAuthFailed", {text, account});
}

// Works in three steps: asks which providers know the account's address, picks the one that fits
// the account's type, and unlinks it if the current user really has it. Ends without an event when
// nobody is signed in or no provider fits.
void FirebaseManager::DisconnectFromFirebase(SocialAccountSave account) {
    Log("DisconnectFromFirebase : ", *this);
    if (!Auth().CurrentUser()) return;
    Log("fetchProvider : ", account);
    Callback<ServiceResult, std::vector<std::string>> onCompleted(
        this, [=, this](ServiceResult result, std::vector<std::string> providers) {
            // A failure is logged and does not end the callback. With an empty list FindProvider
            // gives an empty name, and the test of the user's own providers decides as usual.
            if (!result.Succeeded()) LogFailure("FetchProvidersForEmailAsync", result);
            std::string provider = FindProvider(providers, account.AccountType);
            for (const std::string& each : providers) Log("provider : ", each, " : ", each == provider);
            Log("fetchProvider.Result : ", provider);
            // Others may have the same address: an account that was refused belongs to another user.
            const User* user = Auth().CurrentUser();
            // The user is fetched again after the wait, because the one seen at the start may have
            // signed out meanwhile.
            if (user && std::ranges::count(user->Providers, provider)) Unlink(provider, account);
        });
    Auth().GetProviders(account.Email, onCompleted);
}

// "Google" is "google.com", and "AppleID" is "apple.com". Empty when none is alike.
std::string FirebaseManager::FindProvider(const std::vector<std::string>& providers,
                                          const std::string& accountType) {
    // "AppleID" is not contained in "apple.com", so this type is searched for as "apple". Other
    // types are searched for by their own name: "Facebook" is found in "facebook.com", as case
    // does not matter. The first match wins.
    bool isAppleID = Utf8::EqualsIgnoreCase(accountType, EnumName(SocialAccountType::AppleID));
    for (const std::string& provider : providers)
        if (Utf8::ContainsIgnoreCase(provider, isAppleID ? "apple" : accountType)) return provider;
    return "";
}

// Answers at once from the providers of the current user, without a request, and is false when
// nobody is signed in.
bool FirebaseManager::IsConnectedTo(SocialAccountType type) const {
    const User* user = Auth().CurrentUser();
    return user && !FindProvider(user->Providers, EnumName(type)).empty();
}

void FirebaseManager::Unlink(const std::string& provider, const SocialAccountSave& account) {
    Log(GetString(Auth().CurrentUser()), ".UnlinkAsync(", provider, ")");
    // Only a success posts an event. A failed or cancelled request leaves the account linked and
    // is merely logged.
    Callback<ServiceResult> onCompleted(this, [=, this](ServiceResult result) {
        bool isFaulted = !result.Succeeded() && !result.IsCancelled();
        Log("[Firebase].UnlinkAsync : Canceled[", result.IsCancelled(), "], Faulted[", isFaulted, "]");
        if (result.Succeeded())
            PostAccountEvent("OnDisconnected", account);
        else
            LogFailure("UnlinkAsync", result);
    });
    Auth().Unlink(provider, onCompleted);
}

// ---- Deleting

void FirebaseManager::DeleteAccount() {
    if (isFirebaseAccountDeleted) return;  // or about to be: a second response would say that nobody is there
    const User* user = Auth().CurrentUser();
    // Takes the same way as a refused request, so the caller gets OnAuthFailed here too.
    if (!user) return OnUserDeleted(ServiceResult::Failed("nobody is signed in"));
    // ArchivedSaves asks for it, maybe after a later start: the response may never come.
    Preferences::SetText("UserToDelete", user->Id);
    isFirebaseAccountDeleted = true;  // before the response: the user is signed out by then
    // The ID is copied, since the user object belongs to the service and may be gone once the
    // deletion has succeeded.
    auto onDeleted = [this, userId = user->Id](ServiceResult result) {
        if (result.Succeeded()) DeleteAccountData(userId);  // not before: who stays keeps the best scores
        OnUserDeleted(result);
    };
    Auth().DeleteUser({this, onDeleted});
}

// A success leaves isFirebaseAccountDeleted set, as the reason for the sign-out that follows. A
// failure clears it, or DeleteAccount would turn down every further attempt.
void FirebaseManager::OnUserDeleted(ServiceResult result) {
    if (result.Succeeded()) return Log("User deleted successfully.");
    if (result.IsCancelled())
        LogError("DeleteAsync was canceled.");
    else
        LogError("DeleteAsync encountered an error: ", result.Error());
    isFirebaseAccountDeleted = false;
    SocialAccountSave account;
    // No social account is involved, so the event carries an otherwise empty one whose type tells
    // this failure from that of a login.
    account.AccountType = EnumName(SocialAccountType::Firebase);
    PostEvent("OnAuthFailed", {"PanelSettingAccount_DeleteFailed", account});
}

void FirebaseManager::DeleteAccountData(const std::string& userId) {
    if (!DatabaseService::IsKey(userId)) return;  // the paths would be those of others
    std::vector<std::string> paths = {"CloudSave/Users", "OnlineUserData/Accounts", "OnlineUserData/Users"};
    // The list is passed by reference, and subscribers append to it before the loop reads it. An
    // entry must be a parent path without the ID, since "/" and the ID are added below.
    OnDeletingData(paths);
    for (const std::string& path : paths) {
        auto log = [path](ServiceResult result) {
            Log(path, " data delete with respond canceled ", result.IsCancelled(), " faulted ",
                !result.Succeeded() && !result.IsCancelled());
        };
        // The removals are independent of each other: one that fails is logged and does not stop
        // the rest.
        Database().Remove(path + "/" + userId, log);
    }
}
