#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"

// The settings, one page at a time. The status bar opens them.
class UIPanelSettingNew : public UIPopup {
public:
    CLASS(UIPanelSettingNew, UIPopup)
    FIELDS(closeBtn, pages, selectedButtonGOs, generalButton, audioButton, accountButton, aboutButton,
           logoutButton, buttonDeleteAccount, supportButton, doneButton)
    METHODS(UI_ButtonResetPressed)

    MEMBER_ENUM(PanelSetting, EMPTY = -1, GENERAL, AUDIO, ACCOUNT, ABOUT)
    void OpenPanel(PanelSetting panel);
    void OpenAccountPage() { OpenPanel(PanelSetting::ACCOUNT); }
    void ClickClose();
    void UI_ButtonResetPressed();  // for a button that no layout has yet: the device forgets everything

    std::vector<Ref<SceneObject>> pages;              // in the order of PanelSetting
    std::vector<Ref<SceneObject>> selectedButtonGOs;  // mark the tab of the open page
    Ref<Button> closeBtn, doneButton;
    Ref<Button> generalButton, audioButton, accountButton, aboutButton;  // the tabs
    Ref<Button> logoutButton, buttonDeleteAccount, supportButton;
    PanelSetting selectedPanel = PanelSetting::EMPTY;

protected:
    void Start() override;
};
