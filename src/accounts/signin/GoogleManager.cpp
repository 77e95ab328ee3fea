#include "accounts/signin/GoogleManager.h"

void GoogleManager::Login() {}
void GoogleManager::LogOut() {}
