#include "accounts/UserManager.h"

#include <optional>

#include "accounts/TrackingManager.h"
#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/DeviceData.h"
#include "core/records/save/UserData.h"
#include "core/util/GameUtil.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/result/Leaderboards.h"
#include "platform/base/Time.h"
#include "platform/data/Preferences.h"
#include "platform/services/Services.h"
#include "platform/text/Format.h"
#include "platform/text/Random.h"
#include "saves/ArchivedSaves.h"
#include "saves/DataManager.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UserManager)

UserManager& G::User() {
    return UserManager::Instance();
}

UserManager::UserManager() {
    G::Data().user = this;
}

UserManager::~UserManager() {
    G::Data().user = nullptr;
}

static void RestartBecause(const char* reason) {
    G::Engine()->Restart(G::Localization().GetValue(reason));
}

Engines UserManager::Dependencies() {
    return {&G::Player()};
}

void UserManager::PreInit() {
    Super::PreInit();
    FirebaseManager& firebase = G::Firebase();
    G::Player().OnInitialized += {&firebase, &FirebaseManager::SetUpAuth};
    firebase.OnLoggedOn += {this, &UserManager::OnSignedIn};
    firebase.OnLoggedOut += {this, &UserManager::OnSignedOut};
    auto onConnected = [this](SignedInUser user, SocialAccountSave account) {
        UpdateIdentity(user);
        if (MainThread* host = MainThread::Instance()) host->ExecuteAsync(TellServerOfLink(account));
    };
    firebase.OnConnected += {this, onConnected};
    firebase.OnDisconnected += {this, [this](SignedInUser user, SocialAccountSave) { UpdateIdentity(user); }};
    Services::SignIn().OnUserChanged += {this, &UserManager::RefreshIdentity};
    firebase.OnAccountTaken += {this, &UserManager::OnAccountTaken};
    auto onAuthFailed = [this](std::string message, SocialAccountSave account) {
        Log("Firebase auth failed : ", message, " !!!, disconnecting from : ", account.AccountType);
        OnLinkRefused(account);
    };
    firebase.OnAuthFailed += {this, onAuthFailed};
    firebase.OnConnectCancelled += {this, &UserManager::OnLinkRefused};
    firebase.OnGuestLoginFailed += {this, &UserManager::OnGuestLoginFailed};
    G::EventQueue().OnEventCalled += {this, &UserManager::OnQueueEvent};
    firebase.OnDeletingData += Leaderboards::AddPaths;
    OnInitialized += {this, &UserManager::OnPlayerKnown};
    IsRefreshing = Authenticating = false;
}

// ---- The player

std::string UserManager::UserID() const {
    return Initialized() ? Save().UserId : "";
}

void UserManager::SetUserID(const std::string& userId) {
    if (Initialized()) Save().UserId = userId;
}

bool UserManager::IsGuestUser() const {
    return Save().IsGuestUser;
}

UserSave& UserManager::Save() const {
    return G::Data().UserData->User;
}

std::string UserManager::GenerateGuestName() const {
    const Table<GuestNameDB>& names = G::GameDB().DB->GuestNames;
    auto pick = [&] {
        return names.empty() ? GuestNameDB{.Adjective = "New", .Noun = "Reader"}
                             : *names[Random::Shared().Range(0, int(names.size()))];
    };
    auto digit = [] { return std::to_string(Random::Shared().Range(0, 9)); };
    std::string noun = pick().Noun, adjective = pick().Adjective;
    return Format("{0} {1} {2}", adjective, noun, digit() + digit());
}

// Errors name their engine in every log: the player's own name and addresses stay out of those.
std::string UserManager::ToString() const {
    if (!Initialized() || !CDebug::IsUsingDebugLog()) return "UserManager.";
    UserSave shown = Save();
    shown.Accounts.clear();  // with their mail addresses
    return "UserManager." + ::ToString(shown);
}

// ---- Signing in

void UserManager::StartAuthentication() {
    if (std::exchange(Authenticating, true)) return;
    OnAuthStarted();
}

void UserManager::CompleteAuthentication(bool success) {
    isSigningIn = false;
    if (std::exchange(Authenticating, false)) OnAuthCompleted(success);
}

Seconds UserManager::RetryWithBackoff(Backoff& backoff, Action step) {
    Seconds wait = backoff.Next();
    if (MainThread* host = MainThread::Instance()) host->ExecuteAsync(std::move(step), wait);
    return wait;
}

void UserManager::LoginGuest() {
    if (IsLoggedOn()) return;
    StartAuthentication();
    isMakingGuest = !Services::SignIn().CurrentUser();
    G::Firebase().LoginGuest();
}

void UserManager::OnGuestLoginFailed() {
    CompleteAuthentication(false);
    Action again = [this] {
        if (!Authenticating) LoginGuest();
    };
    RetryWithBackoff(guestBackoff, {this, again});
}

void UserManager::OnSignedIn(SignedInUser user) {
    G::Tracking()->DoTrackOnce("funnel__03_firebase_log_in");
    StartAuthentication();
    // A new install begins as a new player, even when the sign-in service still remembers somebody.
    if (G::Data().DeviceData->FirstTimeLogin) return G::Firebase().Logout();

    guestBackoff.Reset();
    UpdateIdentity(user);
    G::Data().Save();
    LoginHere();
}

// The sign-in may be lost, or a sign-out was broken off, while the save still names its player. The server
// has to agree all the same: the game may have gone on elsewhere.
void UserManager::OnPlayerKnown() {
    if (!IsLoggedOn() || Services::SignIn().CurrentUser()) return;
    StartAuthentication();
    LoginHere();
}

void UserManager::LoginHere() {
    isConfirmed = false;
    isSigningIn = true;
    Login(false, {this, &UserManager::ContinueSignIn});
}

void UserManager::UpdateIdentity(SignedInUser user) {
    if (!Initialized() || user.Id.empty()) return;
    if (user.Id != UserID()) {
        // A new guest goes on with a guest's save. An account's is archived: when a full disk has refused the
        // file that says who signed in, the next start is a guest's again.
        if (!user.IsAnonymous || !IsGuestUser()) G::Data().ArchiveSave();
        // Before the id is saved: this player may have a save in the cloud. A guest who was made a moment ago
        // has none there, only the one that another guest may have left on the device.
        if (!isMakingGuest || !user.IsAnonymous || ArchivedSaves::Find({}).UserData)
            G::Data().SetCloudLoadPending();
        former = {.UserId = UserID(), .IsGuestUser = IsGuestUser()};
    }
    SetUserID(user.Id);
    Save().IsGuestUser = user.IsAnonymous;
    if (Save().DisplayName.empty()) Save().DisplayName = user.IsAnonymous ? GenerateGuestName() : user.Name;
    for (const auto& account : G::Data().UserData->Player.Accounts) account->UserId = user.Id;
}

// Who was taken for a guest may have an account: signing out must not delete what was played since.
void UserManager::RefreshIdentity() {
    const SignedInUser* user = Services::SignIn().CurrentUser();
    if (user && user->Id == UserID()) UpdateIdentity(*user);
}

void UserManager::OnLoggedOnHook(Action callback) {
    if (IsLoggedOn())
        callback();
    else
        _onLoggedOn += std::move(callback);
}

// ---- The game's server

void UserManager::Login(bool updateDeviceId, Callback<bool> onFinished) {
    if (!IsLoggedOn()) return;
    LoginRequest request;
    request.DeviceId = GameUtil::GetDeviceID();
    request.UserId = UserID();
    request.UpdateDeviceId = updateDeviceId;
    auto onResponse = [=, this](const APIResponse<std::shared_ptr<UserSave>>& response) {
        if (request.UserId == UserID())
            OnLoginResponse(response, updateDeviceId, onFinished);
        else
            Log("User has been logged out from Firebase. may be caused by this user is no longer exists on "
                "firebase database !!!");
    };
    APITools::InvokeAPIAsync<std::shared_ptr<UserSave>>(request, {this, onResponse});
}

void UserManager::OnLoginResponse(const APIResponse<std::shared_ptr<UserSave>>& response, bool updateDeviceId,
                                  Callback<bool> onFinished) {
    if (response.ResponseCode == APIResult::OtherDevice && !updateDeviceId) return AskWhereToPlay();
    if (response.ResponseCode == APIResult::Deleted) {
        // On another device, or here when the game ended before the response.
        G::Firebase().DeleteAccountData(UserID());
        G::Firebase().Logout();
        G::Firebase().isFirebaseAccountDeleted = true;
        return onFinished(false);
    }
    if (!response.IsConfirmedSuccess()) {
        Log("Failed to login : ", response.ResponseDetail);
        // The game goes on with what the device knows, and uploads only after the server has agreed.
        RetryWithBackoff(loginBackoff, {this, [=, this] { Login(updateDeviceId, {}); }});
        return onFinished(true);
    }
    loginBackoff.Reset();
    isConfirmed = true;
    if (response.MessageBody) TakeServerRow(*response.MessageBody);
    SignOutOfUnlinkedNetworks();
    TellServerOfLostLinks();
    OnLoggedOn();
    std::exchange(_onLoggedOn, {})();
    FetchAffiliateData([onFinished] { onFinished(true); });
    G::Firebase().AddValueListener("OnlineUserData/Users/" + UserID(),
                                   {this, &UserManager::OnPresenceChanged});
}

void UserManager::AskWhereToPlay() {
    if (!Listener.OnAlreadyLoggedOn) {
        CDebug::LogError("[UserManager].UserID[", UserID(), "].UserManagerListener is NULL !!!");
        return;
    }
    // That must not cost what was played on the other device meanwhile.
    Action stay = [this] {
        // The server must not forget what the device cannot remember: the next start asks again.
        if (!G::Data().SetPlayedElsewhere()) return ContinueSignIn(true);
        Login(true, {this, &UserManager::ContinueSignIn});  // the other one stops before its save is fetched
    };
    Action leave = [this] {
        G::Firebase().Logout();
        ContinueSignIn(false);
    };
    Listener.OnAlreadyLoggedOn("You are currently logged in on another device !", {this, stay},
                               {this, leave});
}

void UserManager::TakeServerRow(const UserSave& row) {
    Save().DeviceId = row.DeviceId;
    Save().PageLiked = row.PageLiked;
    Save().Accounts = row.Accounts;
}

// ---- The player's save in the cloud

void UserManager::ContinueSignIn(bool success) {
    if (success && G::Data().IsCloudLoadPending()) return LoadCloudSave();
    CompleteAuthentication(success);
    // The save may have begun anew with what the cloud lacks: a guest's purchases, or what had waited here.
    // Or it comes from a backup of the device: better to learn that now than in the middle of a level.
    if (success) G::Data().SaveToCloud();
}

void UserManager::LoadCloudSave() {
    if (!IsLoggedOn() || !G::Data().IsCloudLoadPending() || std::exchange(isLoadingCloudSave, true)) return;
    Log("User Switched to '", UserID(), "'... try to load cloud save data ...");
    G::Data().LoadFromCloud({this, &UserManager::OnCloudSaveResponse});
}

void UserManager::OnCloudSaveResponse(bool isLoaded) {
    isLoadingCloudSave = false;
    if (!IsLoggedOn()) return;
    if (!isLoaded && G::Data().IsCloudLoadPending()) {
        Seconds wait = RetryWithBackoff(cloudBackoff, {this, &UserManager::LoadCloudSave});
        // Without room for the save the player goes on with the one that is there.
        if (Preferences::IsDiskRefusing()) return CompleteAuthentication(true);
        // Whoever changes players in the middle of the game sees a busy indicator and no more. One offer,
        // after some seconds, is enough.
        if (isAccountTaken && wait == 8_s) RestartBecause("UIPopupRestart_SaveDataMissing");
        return;
    }
    cloudBackoff.Reset();
    if (isLoaded)
        RestartBecause(G::Data().beginsAnew ? "UIPopupRestart_PlayedElsewhere"
                                            : "UIPopupRestart_SaveDataFound");
    else
        TakeOver();
    CompleteAuthentication(true);
}

// The former player's save goes on as the present one's.
void UserManager::TakeOver() {
    if (former.UserId.empty()) return;
    // See UpdateIdentity. Who has an account can come back for the save.
    if (!IsGuestUser() && former.IsGuestUser) ArchivedSaves::Forget(former);
    MoveAccountRows(std::exchange(former, {}).UserId);
}

// ---- One device at a time

bool UserManager::MayUpload() const {
    return isConfirmed && !_forceLogout && !G::Firebase().isFirebaseAccountDeleted;
}

void UserManager::OnPresenceChanged(DatabaseEntry entry) {
    OnlineUserDataUser presence;
    try {
        if (!entry.value.IsNull()) ReadJson(entry.value, presence);
    } catch (const JsonError&) {
        return;
    }
    bool isElsewhere =
        !presence.DeviceId.empty() && !Save().DeviceId.empty() && presence.DeviceId != Save().DeviceId;
    if (!isElsewhere || entry.key != UserID() || _forceLogout) return;  // a former player may be elsewhere
    _forceLogout = true;
    Listener.OnForceLogout("You are currently logged in on another device",
                           {&G::Firebase(), &FirebaseManager::Logout});
}

// ---- Signing out

void UserManager::Logout() {
    G::EventQueue().CallEvent("OnProgressStart");
    if (MainThread* host = MainThread::Instance()) host->ExecuteAsync(UploadAndSignOut());
}

static size_t CountReceipts() {
    return G::Data().UserData->Player.Receipts.size();
}

// Without a connection the player can sign out all the same, a little later.
Routine UserManager::UploadAndSignOut() {
    constexpr double longestWait = 10;
    double deadline = Time::RealNow() + longestWait;
    bool hasUploadedAll = false;
    while (!_forceLogout && Time::RealNow() < deadline) {
        auto isUploaded = std::make_shared<std::optional<bool>>();  // empty until the response
        Callback<bool> onSaved = [=](bool success) { *isUploaded = success; };
        receiptsAtUpload = CountReceipts();
        G::Data().SaveToCloud(onSaved);
        while (!*isUploaded && Time::RealNow() < deadline) co_await NextFrame();
        // The store may have responded meanwhile.
        hasUploadedAll = isUploaded->value_or(false) && receiptsAtUpload == CountReceipts();
        if (hasUploadedAll) break;
        co_await WaitReal(0.5_s);  // another upload may be on its way, with older data
    }
    archivesSave = !hasUploadedAll && !IsGuestUser();  // a guest who logs out wants to begin anew
    G::Firebase().Logout();
    G::EventQueue().CallEvent("OnProgressFinish");
}

void UserManager::OnSignedOut() {
    if (std::exchange(hasSignedOut, true)) return;  // until the restart
    if (G::Firebase().isFirebaseAccountDeleted)
        ArchivedSaves::ForgetAll(Save());
    else if (archivesSave || (!IsGuestUser() && receiptsAtUpload != CountReceipts()))
        G::Data().ArchiveSave();
    SetUserID("");
    auto restart = [this] {
        OnLoggedOut();
        if (G::Firebase().isFirebaseAccountDeleted)
            RestartBecause("UIPopupRestart_AccountDeleted");
        else if (_forceLogout)
            G::Engine()->Restart("");  // the player has been told
        else
            RestartBecause("UIPopupRestart_LoggedOut");
    };
    G::Data().Reset({this, restart});
}
