#pragma once

#include "core/engine/AbstractEngine.h"

struct UserSave;

// Who plays.
class UserManager : public AbstractEngine<UserManager> {
public:
    CLASS(UserManager, PlainEngine)

    std::string UserID() const;  // empty while nobody is signed in, and until this is initialized
    void SetUserID(const std::string& userId);
    bool IsLoggedOn() const { return !UserID().empty(); }
    bool IsGuestUser() const;

    bool IsRefreshing = false;  // an account is being linked or switched: nothing goes to the cloud meanwhile

    void PreInit() override;
    void InitializeEngine() override;  // after the player's engine

private:
    UserSave* saveData = nullptr;  // stays valid, see DataManager::LoadFromCloud
};
