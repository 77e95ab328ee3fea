/*
 * Shows a chapter as a button that leads to the page of the mini games. Init fills it in and
 * leaves it unlocked; SetLock then closes it.
 */
#include "hidden_object/screens/ButtonMiniGame.h"

#include "menus/UIManager.h"
#include "story/model/Chapter.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIPanel.h"

REGISTER_CLASS(ButtonMiniGame)

void ButtonMiniGame::Awake() {
    buttonMiniGameStart->OnClick += {this, &ButtonMiniGame::ButtonPressedMiniGame};
}

void ButtonMiniGame::Init(const Chapter& chapter) {
    buttonMiniGame->AddListener({this, &ButtonMiniGame::ButtonPressedMiniGame});
    buttonMiniGame->interactable = true;
    buttonMiniGameStart->object->SetActive(true);
    imageFrame->sprite = SpriteOfStory("frame_steel_chapter-");
    panelIconLock->imageLockPad->sprite = SpriteOfStory("icon_padlock-");
    panelIconLock->imageLockTail->sprite = SpriteOfStory("icon_lock-");
    // Init undoes a lock, so SetLock has to be called after it.
    panelIconLock->object->SetActive(false);
    FetchPicture(imageStage, chapter.ImageName(), panelIconLoading);
}

void ButtonMiniGame::SetLock() {
    buttonMiniGame->interactable = false;
    buttonMiniGameStart->object->SetActive(false);
    panelIconLock->object->SetActive(true);
}

void ButtonMiniGame::ButtonPressedMiniGame() {
    // The way goes through the panel that holds this button. Outside of one, or while the UI is
    // blocked, a press does nothing.
    UIPanel* page = object->GetComponentInParents<UIPanel>();
    if (!G::UI()->IsBlocked() && page) page->GotoPanel(PanelMenuType::miniGame);
}
