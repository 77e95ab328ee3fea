#include "accounts/UserManager.h"

#include "core/data/DataManager.h"
#include "core/engine/G.h"
#include "core/records/save/UserData.h"
#include "economy/PlayerManager.h"

REGISTER_CLASS(UserManager)

UserManager& G::User() {
    return UserManager::Instance();
}

void UserManager::PreInit() {
    WaitFor({&G::Player()});
    Super::PreInit();
}

void UserManager::InitializeEngine() {
    if (!CanInitialize()) return;
    saveData = &G::Data().UserData->User;
    Super::InitializeEngine();
}

std::string UserManager::UserID() const {
    return saveData ? saveData->UserId : "";
}

void UserManager::SetUserID(const std::string& userId) {
    if (saveData) saveData->UserId = userId;
}

bool UserManager::IsGuestUser() const {
    return !saveData || saveData->IsGuestUser;
}
