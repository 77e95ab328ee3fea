#pragma once

#include "core/engine/EventItem.h"
#include "ui/framework/StateMenu.h"
#include "ui/menus/UIStatus.h"
#include "ui/popups/UIPopup.h"

// What floats above all menu scenes: the strip with the status bar, and a busy sign that keeps the player
// from pressing anything. Made once a run by the popup manager.
class UIPanelFloatingMainMenu : public UIPopup {
public:
    CLASS(UIPanelFloatingMainMenu, UIPopup)
    FIELDS(mainMenuRT, panelLoadingSG, panelStatus)

    void Init() override;
    void Show() override;  // the strip, at once
    void Hide() override;
    void OnChangeState(StateMenu state);  // some scenes have no strip
    void ShowLoading(bool show) { panelLoadingSG->SetActive(show); }
    void ShowToTop(SceneObject* panel);

    Ref<SceneObject> mainMenuRT;
    Ref<SceneObject> panelLoadingSG;  // the busy sign
    Ref<UIStatus> panelStatus;
    Ref<SceneObject> currentOpenPanel;  // brought to the top last

protected:
    void Start() override;

private:
    void onEventCalled(EventItem& item);
};
