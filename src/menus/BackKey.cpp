#include "menus/BackKey.h"

#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupConfirmation.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/ui/Input.h"

static bool IsOpen(const UIPopup* popup) {
    return popup && popup->object->IsActive();
}

static void PressFor(UIPopup* popup) {
    if (IsOpen(popup)) popup->OnBackKey();
}

static bool IsBusy(const UIPopupManager& popups) {
    return popups.floatingMainMenu && popups.floatingMainMenu->panelLoadingSG->IsActive();
}

void BackKey::CheckBackKey() {
    if (!Input::WentDown("Escape")) return;
    // What no finger can reach, the key does not reach either: only notices and questions lie above the
    // loading overlay and the busy indicator, only the tutorial reacts while one runs, and what opens while
    // something is asked lies below the question.
    UIPopupManager& popups = *G::Popup();
    UIPopup* question = popups.Popup<UIPopupConfirmation>();
    if (popups.Overlay().IsShown() || IsBusy(popups)) return PressFor(question);
    if (G::Tutorial().isTutorialRunning()) return PressFor(popups.popupTutorial);
    if (IsOpen(question)) return PressFor(question);

    // Screens that went with their scene had no time to leave.
    std::erase_if(androidBackButtonQueue, [](const Action& action) { return !action.IsCallable(); });
    Action close = androidBackButtonQueue.empty() ? backButtonAction : androidBackButtonQueue.back();
    close();
}

void BackKey::AddAndroidQueue(Action action) {
    RemoveAndroidQueue(action);
    androidBackButtonQueue.push_back(std::move(action));
}

void BackKey::RemoveAndroidQueue(const Action& action) {
    std::erase(androidBackButtonQueue, action);
}

void BackKey::RemoveAndroidBackButton(const Action& action) {
    if (backButtonAction == action) backButtonAction = {};
}
