#pragma once

#include "core/engine/AbstractEngine.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/Logger.h"
#include "core/records/save/PlayerSaves.h"
#include "core/util/Backoff.h"
#include "platform/services/DatabaseService.h"
#include "platform/services/ServiceResult.h"
#include "platform/services/SignInService.h"

class MainThreadJob;

// The facade of the third-party services: which environment this version of the game belongs to and the
// settings of it, who is signed in, where files can be downloaded from, and the online database.
//
// It is initialized only when the settings are there. All events come through the event queue.
class FirebaseManager : public AbstractEngine<FirebaseManager>, public EventQueueEngine::ISubscriber {
public:
    CLASS(FirebaseManager, PlainEngine)
    using User = SignedInUser;

    Event<> OnNeedUpdate;  // the server no longer knows this version

    // ---- Accounts (FirebaseAccounts.cpp). A user is always signed in, at first as a guest.
    void SetUpAuth();   // as soon as the player's save is there
    void LoginGuest();  // unless somebody is signed in
    // Links the account to who is signed in. With nobody there it signs in with the account.
    void ConnectToFirebase(SocialAccountSave account);
    void SignInWith(SocialAccountSave account);        // whoever is signed in: the account's user takes over
    bool IsConnectedTo(SocialAccountType type) const;  // whether the player can sign in with such an account
    void DisconnectFromFirebase(SocialAccountSave account);
    void Logout();
    // With all that the online database holds about it. OnLoggedOut follows, or OnAuthFailed.
    void DeleteAccount();
    void DeleteAccountData(const std::string& userId);
    // Everybody who keeps entries of the player there, by the player's ID, adds where.
    Event<std::vector<std::string>&> OnDeletingData;
    bool isFirebaseAccountDeleted = false;  // why the player is signed out

    Event<User> OnLoggedOn;
    Event<User> OnLoggedOut;  // who was signed in
    Event<User, SocialAccountSave> OnConnected, OnDisconnected;
    Event<std::string, SocialAccountSave> OnAuthFailed;  // the message for the player, and the account
    Event<SocialAccountSave> OnAccountTaken;             // it belongs to another user, so it was not linked
    // By the player, or there is no way to sign in with such an account.
    Event<SocialAccountSave> OnConnectCancelled;
    Event<> OnGuestLoginFailed;

    static std::string GetString(const User* user);  // for log lines

    // ---- Files and the database (FirebaseData.cpp)
    // Gives whether it worked, and the address or what went wrong. `url` is the file's place in the storage.
    void GetDownloadURL(std::string url, Callback<bool, std::string> onCompleted);
    // Calls back with the present value first, then after every change. Somebody has to be signed in.
    void AddValueListener(const std::string& path, Callback<DatabaseEntry> onDataChanged);
    void GetServerTimeOffset();
    Variant serverTimeOffset;

    std::string GetRemoteValue(const std::string& key) const;  // a setting; empty when there is none
    std::string currentAppVersion;

    Engines Dependencies() override;
    void PreInit() override;
    std::string ToString() const override;

    bool Accept(const ClassInfo& eventType) override;
    void OnEventCalled(EventItem& item) override;

protected:
    void SetUp() override;

private:
    static constexpr Logger Log{"[FirebaseManager]."};

    // The start
    void CheckDependencies();
    void OnDependenciesChecked(std::string status);
    void FetchSettings();
    void OnSettingsFetched(ServiceResult result);
    void OnSettingsActivated(ServiceResult result);
    void OnSettingsReady(ServiceResult result);
    void OnSettingsFailed(const char* step, const ServiceResult& result);
    void RetryWithBackoff(void (FirebaseManager::*step)());
    std::string FindEnvironment() const;  // empty when none knows this version
    void UseEnvironment(const std::string& environment);

    // Accounts
    void OnUserChanged();
    void OnSignedIn(const User& user);
    void OnSignedOut(const User& user);
    void OnNoCredential(const SocialAccountSave& account);
    void GetCredential(const SocialAccountSave& account, Callback<Credential> onKnown);
    void Link(const Credential& credential, const SocialAccountSave& account);
    void SignIn(const Credential& credential, const SocialAccountSave& account);
    void OnAuthFailure(const char* step, std::string text, const SocialAccountSave& account,
                       const ServiceResult& result);
    static std::string FindProvider(const std::vector<std::string>& providers,
                                    const std::string& accountType);
    void Unlink(const std::string& provider, const SocialAccountSave& account);
    void PostAccountEvent(const char* event, const SocialAccountSave& account);
    void OnUserDeleted(ServiceResult result);

    // Files and the database
    void RequestAddress(const std::string& url, Callback<bool, std::string> onCompleted, Action done);
    static DatabaseService& Database();

    void PostEvent(const char* event, Variants params = {});
    static void LogFailure(const char* step, const ServiceResult& result);

    template <class... Parts>
    static void LogError(const Parts&... parts) {  // unlike others, only where the debug log is on
        if (CDebug::IsUsingDebugLog()) Log.Error(parts...);
    }

    bool _hasFetchFailed = false;
    Backoff _backoff;

    bool _isAuthSetUp = false;
    std::optional<User> _user;  // who was signed in at the latest event
    Ref<MainThreadJob> _urlJob;
};

namespace G {
FirebaseManager& Firebase();
}
