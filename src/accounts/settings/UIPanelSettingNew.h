#pragma once

#include "ui/popups/UIPopup.h"

// The settings, one page at a time. The status bar opens them.
class UIPanelSettingNew : public UIPopup {
public:
    CLASS(UIPanelSettingNew, UIPopup)
    FIELDS(pages, selectedButtonGOs)

    MEMBER_ENUM(PanelSetting, EMPTY = -1, GENERAL, AUDIO, ACCOUNT, ABOUT)
    void OpenPanel(PanelSetting panel);
    void OpenAccountPage() { OpenPanel(PanelSetting::ACCOUNT); }

    std::vector<Ref<SceneObject>> pages;              // in the order of PanelSetting
    std::vector<Ref<SceneObject>> selectedButtonGOs;  // mark the tab of the open page
    PanelSetting selectedPanel = PanelSetting::EMPTY;
};
