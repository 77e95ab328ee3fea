#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Toggle.h"

// The older settings, with a tab for each page. Place it in a screen, switched off, and let a button show it.
class UIPanelSetting : public UIPopup {
public:
    CLASS(UIPanelSetting, UIPopup)
    FIELDS(imageBackground, toggles, pages, buttonCopy, exitBtn)
    METHODS(UI_ButtonResetPressed)

    void OpenAccountPage();
    void ClickExit();
    void UI_ButtonResetPressed();  // for a button that no layout has yet: the device forgets everything

    Ref<Image> imageBackground;           // each story has its own
    std::vector<Ref<Toggle>> toggles;     // audio, account, tutorial, support, terms
    std::vector<Ref<SceneObject>> pages;  // the same
    Ref<Button> buttonCopy;               // of the player's number
    Ref<Button> exitBtn;

protected:
    void Awake() override;

private:
    void OnToggleChanged(bool isSelected);
    void ShowPage();
};
