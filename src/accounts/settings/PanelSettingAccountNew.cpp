/*
 * Adds copying the user id to what AccountPage sets up.
 */
#include "accounts/settings/PanelSettingAccountNew.h"

#include "accounts/settings/SettingActions.h"

REGISTER_CLASS(PanelSettingAccountNew)

void PanelSettingAccountNew::Start() {
    Super::Start();
    buttonCopy->OnClick += CopyUserId;
}
