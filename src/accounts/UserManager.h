#pragma once

#include "core/engine/AbstractEngine.h"
#include "core/records/save/PlayerSaves.h"

// Who answers for the player when accounts collide: each is asked with a message for the player, and what
// follows from yes and from no.
struct UserManagerListener {
    Callback<std::string, Action> OnForceLogout;  // signed in on another device: there is no other choice
    Callback<std::string, Action, Action> OnAlreadyLoggedOn;
    Callback<std::string, Action, Action> OnBeforeUsePrevAccount;
};

// Who plays. The sign-in service says who it is, then the game's server is told. A player is active on one
// device at a time. Signing out, and finding another save in the cloud, restart the whole game.
class UserManager : public AbstractEngine<UserManager> {
public:
    CLASS(UserManager, PlainEngine)

    // ---- The player
    std::string UserID() const;  // empty while nobody is signed in, and until this is initialized
    void SetUserID(const std::string& userId);
    bool IsLoggedOn() const { return !UserID().empty(); }
    bool IsGuestUser() const;
    const UserSave& Save() const;  // names, accounts, devices; defaults until this is initialized
    std::string GenerateGuestName() const;
    std::string ReferralLink() const;  // to invite others with; empty when there is none
    bool IsAffiliateUser() const { return !ReferralLink().empty(); }

    // ---- Signing in
    void LoginGuest();  // unless somebody is signed in
    void Logout();      // uploads first, so that nothing is lost
    bool Authenticating = false;
    Event<> OnAuthStarted;
    Event<bool> OnAuthCompleted;           // whether it worked
    Event<> OnLoggedOn;                    // the game's server knows the player
    void OnLoggedOnHook(Action callback);  // at once, or after the next sign-in
    Event<> OnLoggedOut;                   // the device has forgotten the player; the game restarts
    Event<bool, AccountSave> OnAccountConnected;
    Event<AccountSave> OnAccountDisconnected;

    UserManagerListener Listener;

    bool IsRefreshing = false;  // an account is being linked or switched: nothing goes to the cloud meanwhile

    void PreInit() override;
    void InitializeEngine() override;  // after the player's engine
    std::string ToText() const override { return "UserManager"; }

private:
    UserSave* saveData = nullptr;  // stays valid, see DataManager::LoadFromCloud
};
