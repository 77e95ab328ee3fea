#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// The first page of the settings: vibration, tutorials and the language.
class PanelSettingGeneral : public Component {
public:
    CLASS(PanelSettingGeneral, Component)
    FIELDS(vibrationButtonOn, vibrationButtonOnSelected, vibrationButtonOff, vibrationButtonOffSelected,
           tutorialButtonOn, tutorialButtonOnSelected, tutorialButtonOff, tutorialButtonOffSelected,
           OpenLanguageButton, LanguagePopup, languageTitle)

    Ref<Button> vibrationButtonOn, vibrationButtonOff, tutorialButtonOn, tutorialButtonOff;
    // Mark the buttons of what is chosen.
    Ref<SceneObject> vibrationButtonOnSelected, vibrationButtonOffSelected, tutorialButtonOnSelected,
        tutorialButtonOffSelected;
    Ref<Button> OpenLanguageButton;
    Ref<SceneObject> LanguagePopup;
    Ref<Text> languageTitle;  // names the language; the popup changes it

protected:
    void OnEnable() override;
    void Start() override;

private:
    void SetVibration(bool isOn);
    void SetTutorials(bool isOn);
    void UpdateLooks();
};
