#include "accounts/settings/SettingActions.h"

void OpenTerms() {}
void OpenPrivacyPage() {}
void OpenMakersPage() {}
void WriteToSupport() {}
void CopyUserId() {}
void AskToLogOut() {}
void AskToDeleteAccount() {}
void ForgetEverything() {}
