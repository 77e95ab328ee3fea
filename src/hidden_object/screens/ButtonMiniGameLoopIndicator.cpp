#include "hidden_object/screens/ButtonMiniGameLoopIndicator.h"

#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(ButtonMiniGameLoopIndicator)

void ButtonMiniGameLoopIndicator::Awake() {
    GetComponent<Button>()->OnClick += {this, &ButtonMiniGameLoopIndicator::OnClick};
}

void ButtonMiniGameLoopIndicator::OnClick() {
    if (_saveData && _saveData->Unlocked()) G::Popup()->ShowPopupChapterMenuSwitch(false, _saveData);
}
