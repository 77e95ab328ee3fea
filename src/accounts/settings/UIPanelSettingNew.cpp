/*
 * Shows one page at a time, with tabs, pages and marks all numbered by PanelSetting. The tabs,
 * OpenAccountPage and the first opening all go through OpenPanel, which keeps selectedPanel, the
 * pages and the marks in step. The account and support buttons call the shared setting actions
 * directly.
 */
#include "accounts/settings/UIPanelSettingNew.h"

#include "accounts/TrackingManager.h"
#include "accounts/settings/SettingActions.h"
#include "menus/UIManager.h"

REGISTER_CLASS(UIPanelSettingNew)

void UIPanelSettingNew::Start() {
    // Must keep the order of PanelSetting, because the index is cast to it: accountButton at 2
    // opens ACCOUNT.
    const Ref<Button>* tabs[] = {&generalButton, &audioButton, &accountButton, &aboutButton};
    for (int i = 0; i < int(std::size(tabs)); ++i)
        (*tabs[i])->OnClick += {this, [this, i] { OpenPanel(PanelSetting(i)); }};
    closeBtn->OnClick += {this, &UIPanelSettingNew::ClickClose};
    doneButton->OnClick += {this, &UIPanelSettingNew::ClickClose};
    logoutButton->OnClick += AskToLogOut;
    buttonDeleteAccount->OnClick += AskToDeleteAccount;
    supportButton->OnClick += WriteToSupport;
    // Whoever opened them may have chosen a page already.
    if (selectedPanel == PanelSetting::EMPTY) OpenPanel(PanelSetting::GENERAL);
}

void UIPanelSettingNew::OpenPanel(PanelSetting panel) {
    selectedPanel = panel;
    // AUDIO is 1, so entry 1 of both lists is shown and the others are hidden. EMPTY is -1 and
    // would hide them all.
    for (auto* parts : {&pages, &selectedButtonGOs})
        for (size_t i = 0; i < parts->size(); ++i) (*parts)[i]->SetActive(int(i) == int(panel));
    if (panel == PanelSetting::AUDIO) G::Tracking()->DoTrack("AudioSettingTapped");
}

void UIPanelSettingNew::ClickClose() {
    if (!G::UI()->IsBlocked()) Hide();
}

void UIPanelSettingNew::UI_ButtonResetPressed() {
    ForgetEverything();
}
