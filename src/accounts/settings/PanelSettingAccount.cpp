#include "accounts/settings/PanelSettingAccount.h"

#include "accounts/settings/SettingActions.h"
#include "menus/status/UIStatus.h"

REGISTER_CLASS(PanelSettingAccount)

void PanelSettingAccount::Start() {
    Super::Start();
    buttonLogout->OnClick += AskToLogOut;
}

// The status bar names the player after the account.
void PanelSettingAccount::ShowFacebook(bool isLinked) {
    Super::ShowFacebook(isLinked);
    if (UIStatus* status = G::StatusBar(); status && isLinked) status->UpdateUI();
}
