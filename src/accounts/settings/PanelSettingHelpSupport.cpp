/*
 * Leaves the press to the shared WriteToSupport, which the other settings popup uses too.
 */
#include "accounts/settings/PanelSettingHelpSupport.h"

#include "accounts/settings/SettingActions.h"

REGISTER_CLASS(PanelSettingHelpSupport)

void PanelSettingHelpSupport::Start() {
    mailToBtn->OnClick += WriteToSupport;
}
