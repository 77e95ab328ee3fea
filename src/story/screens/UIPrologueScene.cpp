/*
 * Leaves the prologue by switching the menu to the dialogue.
 */
#include "story/screens/UIPrologueScene.h"

#include "menus/UIManager.h"

REGISTER_CLASS(UIPrologueScene)

void UIPrologueScene::UI_Exit() {
    G::UI()->ChangeState(StateMenu::playDialogue);
}
