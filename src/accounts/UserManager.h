#pragma once

#include "backend/records/UserRequests.h"
#include "core/engine/AbstractEngine.h"
#include "core/records/save/PlayerSaves.h"
#include "core/util/Backoff.h"
#include "platform/routine/Routine.h"
#include "platform/services/DatabaseService.h"
#include "platform/services/SignInService.h"
#include "saves/CloudUser.h"

struct AffiliateData;
struct EventItem;

// Asks the player when accounts collide. Each callback gets the message, and what follows from yes and from
// no.
struct UserManagerListener {
    Callback<std::string, Action> OnForceLogout;  // signed in on another device: there is no other choice
    Callback<std::string, Action, Action> OnAlreadyLoggedOn;
    Callback<std::string, Action, Action> OnBeforeUsePrevAccount;
};

// Who plays. The sign-in service says who it is, then the game's server is told. A player is active on one
// device at a time. Signing out, and finding another save in the cloud, restart the whole game.
class UserManager : public AbstractEngine<UserManager>, public CloudUser {
public:
    CLASS(UserManager, PlainEngine)
    UserManager();
    ~UserManager();

    // On the event queue, about accounts at the affiliate service.
    static constexpr const char* TAPFILIATE_LOGGEDON_EVENT = "OnTapfiliateLoggedOn";
    static constexpr const char* TAPFILIATE_LOGGEDOUT_EVENT = "OnTapfiliateLoggedOut";
    static constexpr const char* TAPFILIATE_ERROR_EVENT = "OnTapfiliateError";

    // ---- The player
    std::string UserID() const override;  // empty while nobody is signed in, and until this is initialized
    void SetUserID(const std::string& userId);
    bool IsGuestUser() const;
    // DisplayName, Accounts, PageLiked and so on, to read and to write. Ask for it each time, as a save
    // from the cloud brings another one.
    UserSave& Save() const;
    std::string GenerateGuestName() const;
    std::shared_ptr<AccountSave> GetAccount(SocialAccountType type) const;  // linked to it; may be null
    std::string ReferralLink() const;  // to invite others with; empty when there is none
    bool IsAffiliateUser() const { return !ReferralLink().empty(); }

    // ---- Signing in
    void LoginGuest();  // unless somebody is signed in; tried again until it works
    void Logout();      // uploads first, so that nothing is lost
    bool Authenticating = false;
    Event<> OnAuthStarted;
    Event<bool> OnAuthCompleted;           // whether it worked
    Event<> OnLoggedOn;                    // the game's server knows the player
    void OnLoggedOnHook(Action callback);  // synchronously, or after the next sign-in
    Event<> OnLoggedOut;                   // the device has forgotten the player; the game restarts

    // ---- Linked accounts, with which the player can sign in on any device. A network's sign-in puts an
    // event on the queue that carries the SocialAccountSave:
    //
    //     G::EventQueue().CallEvent("OnGoogleLoggedOn", {*account}, false);  // or "OnGoogleLoggedOut"
    //
    // Each ends with one of these and with "OnProgressFinish". The server's row is empty when there is none.
    Event<bool, AccountSave> OnAccountConnected;  // whether it worked
    Event<AccountSave> OnAccountDisconnected;     // only when it worked

    // ---- The affiliate service, which thanks players who bring others. Its account is linked like the
    // others, a moment after the response.
    using OnAffiliateResponse = Callback<bool, const APIResult&>;
    void RegisterAffiliate(const std::string& firstName, const std::string& lastName,
                           const std::string& email, OnAffiliateResponse onCompleted);
    void LoginAffiliate(const std::string& email, OnAffiliateResponse onCompleted);

    UserManagerListener Listener;

    bool IsKnown() const override { return Initialized(); }
    bool MayUpload() const override;

    Engines Dependencies() override;
    void PreInit() override;
    std::string ToString() const override;

private:
    void StartAuthentication();
    void CompleteAuthentication(bool success);

    // In the order of a sign-in
    void OnSignedIn(SignedInUser user);
    void OnPlayerKnown();
    void UpdateIdentity(SignedInUser user);
    void RefreshIdentity();
    void LoginHere() override;
    void Login(bool updateDeviceId, Callback<bool> onFinished);
    void OnLoginResponse(const APIResponse<std::shared_ptr<UserSave>>& response, bool updateDeviceId,
                         Callback<bool> onFinished);
    void AskWhereToPlay();
    void TakeServerRow(const UserSave& row);
    void ContinueSignIn(bool success);
    void LoadCloudSave();
    void OnCloudSaveResponse(bool isLoaded);
    void TakeOver();
    void MoveAccountRows(const std::string& formerUserId);

    // And of a sign-out
    void OnPresenceChanged(DatabaseEntry entry);
    Routine UploadAndSignOut();
    void OnSignedOut();

    // Linked accounts (UserManagerAccounts.cpp), in the order of a link
    void OnQueueEvent(EventItem& item);
    void Link(SocialAccountSave account);
    void StartLink(SocialAccountSave account);
    void OnAccountTaken(SocialAccountSave account);
    void OnLinkRefused(SocialAccountSave account);
    Routine TellServerOfLink(SocialAccountSave account);
    void ConnectOnServer(SocialAccountSave account);
    void FinishLink(SocialAccountSave account, bool success);
    void Unlink(SocialAccountSave account);
    void OnUnlinked(const std::string& accountType);
    void TakeAccounts(const Table<AccountSave>& rows);
    void SignOutOfUnlinkedNetworks();
    void TellServerOfLostLinks();

    // The affiliate service (UserManagerAffiliate.cpp)
    void FetchAffiliateData(Action onFinished);
    void LinkAffiliate(const AffiliateData& affiliate);
    void FindAffiliate(size_t firstAccount);

    void OnGuestLoginFailed();
    Seconds RetryWithBackoff(Backoff& backoff, Action step);  // gives how long it waits

    template <class... Parts>
    void Log(const Parts&... parts) const {
        if (CDebug::IsUsingDebugLog()) CDebug::Log("[UserManager].UserID[", UserID(), "].", parts...);
    }

    bool isMakingGuest = false;  // the sign-in service knew nobody
    UserSave former;             // whom the present user took over from
    bool isSigningIn = false;    // until the player's save is known
    bool isConfirmed = true;     // the server has agreed that the player plays on this device
    bool _forceLogout = false;   // another device has taken over
    bool isLoadingCloudSave = false;
    bool isAccountTaken = false;  // by another user, until the link has ended
    bool hasSignedOut = false;
    bool archivesSave = true;     // when the player is signed out
    size_t receiptsAtUpload = 0;  // the latest one: the store may respond until the player is signed out
    Event<> _onLoggedOn;          // once each
    Backoff guestBackoff, loginBackoff, cloudBackoff;
};

namespace G {
UserManager& User();
}
