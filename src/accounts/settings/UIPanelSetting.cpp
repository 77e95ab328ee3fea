/*
 * Shows the page whose tab is switched on. The toggles hold the state: a press and OpenAccountPage
 * both just change a toggle, whose event leads to ShowPage. Toggles and pages are matched by
 * index.
 */
#include "accounts/settings/UIPanelSetting.h"

#include "accounts/TrackingManager.h"
#include "accounts/settings/SettingActions.h"
#include "menus/UIManager.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(UIPanelSetting)

static constexpr size_t AudioPage = 0, AccountPage = 1;

void UIPanelSetting::Awake() {
    Super::Awake();
    FetchPicture(imageBackground, "bg_menu_inventory-" + std::to_string(G::UI()->currentStoryID()));
    for (Toggle* toggle : toggles) toggle->OnValueChanged += {this, &UIPanelSetting::OnToggleChanged};
    buttonCopy->OnClick += CopyUserId;
    exitBtn->OnClick += {this, &UIPanelSetting::ClickExit};
    // The handlers run only on a change, so the page for the toggles' first state has to be shown
    // here.
    ShowPage();
}

void UIPanelSetting::OpenAccountPage() {
    toggles[AccountPage]->SetOn(true);
}

void UIPanelSetting::OnToggleChanged(bool isSelected) {
    // A toggle that goes off needs no work, as the one that goes on redraws all pages.
    if (!isSelected) return;
    ShowPage();
    if (toggles[AudioPage]->IsOn()) G::Tracking()->DoTrack("AudioSettingTapped");
}

void UIPanelSetting::ShowPage() {
    // Needs at least as many toggles as pages.
    for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(toggles[i]->IsOn());
}

void UIPanelSetting::ClickExit() {
    if (!G::UI()->IsBlocked()) CDebug::Log("EXIT");
}

void UIPanelSetting::UI_ButtonResetPressed() {
    ForgetEverything();
}
