#pragma once

#include "core/engine/AbstractEngine.h"

struct UserSave;

// Who answers for the player when accounts collide: each is asked with a message for the player, and what
// follows from yes and from no.
struct UserManagerListener {
    Callback<std::string, Action> OnForceLogout;  // signed in on another device: there is no other choice
    Callback<std::string, Action, Action> OnAlreadyLoggedOn;
    Callback<std::string, Action, Action> OnBeforeUsePrevAccount;
};

// Who plays.
class UserManager : public AbstractEngine<UserManager> {
public:
    CLASS(UserManager, PlainEngine)

    std::string UserID() const;  // empty while nobody is signed in, and until this is initialized
    void SetUserID(const std::string& userId);
    bool IsLoggedOn() const { return !UserID().empty(); }
    bool IsGuestUser() const;

    UserManagerListener Listener;

    bool IsRefreshing = false;  // an account is being linked or switched: nothing goes to the cloud meanwhile

    void PreInit() override;
    void InitializeEngine() override;  // after the player's engine

private:
    UserSave* saveData = nullptr;  // stays valid, see DataManager::LoadFromCloud
};
