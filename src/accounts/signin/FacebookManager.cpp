#include "accounts/signin/FacebookManager.h"

void FacebookManager::Login() {}
void FacebookManager::LogOut() {}
void FacebookManager::Invite() {}
