/*
 * Lets the player switch vibration and tutorials and open the language popup. Each press writes
 * the choice to its manager, then UpdateLooks reads both values back and repaints all the marks,
 * so the panel keeps no copy that could drift. OnEnable repaints too, which picks up whatever was
 * changed elsewhere while the page was closed.
 */
#include "accounts/settings/PanelSettingGeneral.h"

#include "menus/UIManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/data/Locales.h"

REGISTER_CLASS(PanelSettingGeneral)

void PanelSettingGeneral::OnEnable() {
    LanguagePopup->SetActive(false);  // the next part of a chapter may have closed the settings below it
    UpdateLooks();
}

void PanelSettingGeneral::Start() {
    vibrationButtonOn->OnClick += {this, [this] { SetVibration(true); }};
    vibrationButtonOff->OnClick += {this, [this] { SetVibration(false); }};
    tutorialButtonOn->OnClick += {this, [this] { SetTutorials(true); }};
    tutorialButtonOff->OnClick += {this, [this] { SetTutorials(false); }};
    OpenLanguageButton->OnClick += {this, [this] { LanguagePopup->SetActive(true); }};
}

void PanelSettingGeneral::SetVibration(bool isOn) {
    G::UI()->isVibrateActive(isOn);
    UpdateLooks();
}

void PanelSettingGeneral::SetTutorials(bool isOn) {
    G::Tutorial().isTutorialEnabled(isOn);
    UpdateLooks();
}

void PanelSettingGeneral::UpdateLooks() {
    bool vibrates = G::UI()->isVibrateActive(), explains = G::Tutorial().isTutorialEnabled();
    // Both marks of a pair follow from one value, so exactly one of them is shown.
    vibrationButtonOnSelected->SetActive(vibrates);
    vibrationButtonOffSelected->SetActive(!vibrates);
    tutorialButtonOnSelected->SetActive(explains);
    tutorialButtonOffSelected->SetActive(!explains);
    languageTitle->SetText(Locales::Selected().name);
}
