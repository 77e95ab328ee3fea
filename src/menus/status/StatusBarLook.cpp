/*
 * Switches the status bar to a reduced look and back. Use notes whether two parts were active
 * before it changes them, and the filled list also marks the look as in use. Restore puts these
 * parts back and works out the others from the present state of the game.
 */
#include "menus/status/StatusBarLook.h"

#include <utility>

#include "dialogue/scene/UIDialogue.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "story/managers/ChapterManager.h"

void StatusBarLook::Use() {
    UIStatus* status = G::StatusBar();
    // A second Use would record the reduced look as the former one, and Restore could not get
    // back.
    if (!status || !before.empty()) return;
    auto show = [this](SceneObject* part, bool isShown) {
        before.push_back({part, part->IsActiveSelf()});
        part->SetActive(isShown);
    };
    show(status->currencyContainerGO, true);
    show(status->hiddenForGameShopGO, false);
    // Not recorded, because Restore derives it from hoMenuGO.
    status->nonHOMenuGO->SetActive(true);
    status->HideExtraMenu();
}

void StatusBarLook::Restore() {
    UIStatus* status = G::StatusBar();
    if (!status || before.empty()) return;
    // The exchange empties the list, so the look counts as unused and can be taken on again.
    for (const Was& was : std::exchange(before, {})) was.part->SetActive(was.isActive);
    // The ladder may have opened or closed meanwhile.
    status->nonHOMenuGO->SetActive(!status->hoMenuGO->IsActiveSelf());
    status->extraGO->SetActive(false);
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // floatingMainMenu is set here, since G::StatusBar() gives null without it.
    bool isAtResult = G::Popup()->floatingMainMenu->HOResult->object->IsActive();  // which has no small menu
    const UIDialogue* story = UIDialogue::myInstance();
    bool isAtEnd = story && story->IsChapterEnding();
    status->extraButton->object->SetActive(!isAtResult && !isAtEnd && chapter &&
                                           chapter->ID() > ChapterManager::PrologueID);
}
