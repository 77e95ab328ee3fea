/*
 * Connects its own three buttons to the same actions as PanelSettingAbout, under other field
 * names.
 */
#include "accounts/settings/PanelSettingAboutNew.h"

#include "accounts/settings/SettingActions.h"

REGISTER_CLASS(PanelSettingAboutNew)

void PanelSettingAboutNew::Start() {
    termButton->OnClick += OpenTerms;
    privacyButton->OnClick += OpenPrivacyPage;
    creditsButton->OnClick += OpenMakersPage;
}
