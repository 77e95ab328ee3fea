/*
 * Reads the tutorial setting into the toggles at each opening and writes it back when the player
 * changes it. The layout must fill tutorialToggles with at least two entries, on before off, since
 * both methods index them unchecked.
 */
#include "accounts/settings/PanelSettingTutorial.h"

#include "accounts/settings/OnOffToggles.h"
#include "core/engine/CDebug.h"
#include "menus/tutorial/TutorialManager.h"

REGISTER_CLASS(PanelSettingTutorial)

void PanelSettingTutorial::OnEnable() {
    ShowOnOff(tutorialToggles[0], tutorialToggles[1], G::Tutorial().isTutorialEnabled());
}

void PanelSettingTutorial::Start() {
    BindOnOff(tutorialToggles[0], tutorialToggles[1], [](bool isOn) {
        CDebug::Log(isOn ? "Tutorial is On" : "Tutorial is Off");
        G::Tutorial().isTutorialEnabled(isOn);
    });
}
