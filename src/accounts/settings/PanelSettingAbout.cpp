/*
 * Connects the three buttons of the page to the shared actions declared in SettingActions.h.
 */
#include "accounts/settings/PanelSettingAbout.h"

#include "accounts/settings/SettingActions.h"

REGISTER_CLASS(PanelSettingAbout)

void PanelSettingAbout::Start() {
    aboutBtn->OnClick += OpenMakersPage;
    privacyBtn->OnClick += OpenPrivacyPage;
    userAgreementBtn->OnClick += OpenTerms;
}
