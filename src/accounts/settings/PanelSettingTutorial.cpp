#include "accounts/settings/PanelSettingTutorial.h"

#include "accounts/settings/OnOffToggles.h"
#include "menus/tutorial/TutorialManager.h"

REGISTER_CLASS(PanelSettingTutorial)

void PanelSettingTutorial::OnEnable() {
    ShowOnOff(tutorialToggles[0], tutorialToggles[1], G::Tutorial().isTutorialEnabled());
}

void PanelSettingTutorial::Start() {
    BindOnOff(tutorialToggles[0], tutorialToggles[1],
              [](bool isOn) { G::Tutorial().isTutorialEnabled(isOn); });
}
