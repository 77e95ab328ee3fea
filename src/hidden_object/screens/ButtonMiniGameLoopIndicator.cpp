/*
 * Opens the popup on the stored level if that is unlocked by the time of the press, and then has
 * the ladder reload in either case, provided there is one.
 */
#include "hidden_object/screens/ButtonMiniGameLoopIndicator.h"

#include "core/records/save/UserData.h"
#include "hidden_object/screens/UIPanelMiniGame.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"

REGISTER_CLASS(ButtonMiniGameLoopIndicator)

void ButtonMiniGameLoopIndicator::Awake() {
    GetComponent<Button>()->OnClick += {this, &ButtonMiniGameLoopIndicator::OnClick};
}

void ButtonMiniGameLoopIndicator::OnClick() {
    if (_saveData && _saveData->Unlocked(*G::Data().UserData))
        G::Popup()->ShowPopupChapterMenuSwitch(false, _saveData);
    if (UIPanelMiniGame* ladder = UIPanelMiniGame::myInstance()) ladder->ReloadPanel(0);
}
