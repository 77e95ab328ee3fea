/*
 * Switches the floating strip with the state of the menu and the busy sign with the progress
 * events. The two are separate objects below this one, so each can be shown without the other.
 */
#include "ui/menus/UIPanelFloatingMainMenu.h"

#include "core/engine/EventQueueEngine.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(UIPanelFloatingMainMenu)

void UIPanelFloatingMainMenu::Start() {
    G::EventQueue().OnEventCalled += {this, &UIPanelFloatingMainMenu::onEventCalled};
}

void UIPanelFloatingMainMenu::Init() {
    Super::Init();
    // Taken off before it is added, so that a second Init does not leave two subscriptions.
    G::UI()->OnChangeStateFinished -= {this, &UIPanelFloatingMainMenu::OnChangeState};
    G::UI()->OnChangeStateFinished += {this, &UIPanelFloatingMainMenu::OnChangeState};
}

void UIPanelFloatingMainMenu::OnChangeState(StateMenu state) {
    switch (state) {
        case StateMenu::storyMenu:
        case StateMenu::storyBackground:
        case StateMenu::home:
        case StateMenu::playDialogue: return Show();
        default: return Hide();
    }
}

void UIPanelFloatingMainMenu::Show() {
    object->SetActive(true);
    // Showing the strip also ends a busy sign that is still up.
    ShowLoading(false);
    mainMenuRT->SetActive(true);
}

void UIPanelFloatingMainMenu::Hide() {
    // The object itself stays active, so the busy sign can still appear in scenes without a strip.
    mainMenuRT->SetActive(false);
}

void UIPanelFloatingMainMenu::ShowToTop(SceneObject* panel) {
    currentOpenPanel = panel;
    // What moves up is this menu's own object; the panel is only remembered.
    G::UI()->RearrangeChildToTop(object);
}

void UIPanelFloatingMainMenu::onEventCalled(EventItem& item) {
    if (item.EventName == "OnProgressStart") ShowLoading(true);
    if (item.EventName == "OnProgressFinish") ShowLoading(false);
}
