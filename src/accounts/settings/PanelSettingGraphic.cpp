/*
 * Sets the HD toggles from the UI manager first and binds them afterwards, so showing the state
 * does not call the handler.
 */
#include "accounts/settings/PanelSettingGraphic.h"

#include "accounts/settings/OnOffToggles.h"
#include "menus/UIManager.h"

REGISTER_CLASS(PanelSettingGraphic)

void PanelSettingGraphic::Start() {
    ShowOnOff(toggleHD_On, toggleHD_Off, G::UI()->isUsingHD());
    BindOnOff(toggleHD_On, toggleHD_Off, [](bool isOn) { G::UI()->SetGraphic_HD(isOn); });
}
