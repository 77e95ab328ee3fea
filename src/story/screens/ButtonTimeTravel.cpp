/*
 * Switches one label between the feature's name and the remaining time, and opens the time travel
 * popup when pressed. OnEnable looks up the item, listens to its events and starts a loop; both
 * the events and the loop end in ShowTimeLeft, which reads the timer afresh and so needs no state
 * of its own.
 */
#include "story/screens/ButtonTimeTravel.h"

#include "core/util/Extensions.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "story/screens/UITimeTravel.h"

REGISTER_CLASS(ButtonTimeTravel)

void ButtonTimeTravel::Awake() {
    UpdateLocalization();
    for (Button* button : {buttonTimeTravel.Get(), iconTimeTravel.Get()})
        if (button) button->OnClick += {this, &ButtonTimeTravel::ButtonPressedTimeTravel};
}

void ButtonTimeTravel::OnEnable() {
    // Has to precede the loop, which would otherwise find no item and show the name.
    timeTravel = G::ActiveItem().TimeTravel.CoreItem();
    G::ActiveItem().OnActiveItemActivated += {this, &ButtonTimeTravel::ShowTimeLeft};
    G::ActiveItem().OnActiveItemStopped += {this, &ButtonTimeTravel::ShowTimeLeft};
    StartRoutine(CountDown());
}

void ButtonTimeTravel::OnDisable() {
    G::ActiveItem().OnActiveItemActivated -= {this, &ButtonTimeTravel::ShowTimeLeft};
    G::ActiveItem().OnActiveItemStopped -= {this, &ButtonTimeTravel::ShowTimeLeft};
}

Routine ButtonTimeTravel::CountDown() {
    // The first update comes before the first wait, so the label is right at once. After that it
    // is about half a second old at most.
    for (;; co_await WaitReal(0.5_s)) ShowTimeLeft();
}

void ButtonTimeTravel::ShowTimeLeft() {
    // Also covers content without such an item, and restores the name once the timer no longer
    // runs.
    if (!timeTravel || timeTravel->ActiveTimer.State() != TimerState::Started) return UpdateLocalization();
    textButtonTimeTravel->SetText(
        TimeSpanExtensions::ToHHMMSSFormat(timeTravel->ActiveTimer.TimeRemaining()));
}

void ButtonTimeTravel::UpdateLocalization() {
    textButtonTimeTravel->SetText("UIPanelChapter_ButtonTimeTravel");
}

void ButtonTimeTravel::SetInteractable(bool value) {
    buttonTimeTravel->interactable = value;
    // The icon is optional in the scene, hence the test here and in Awake.
    if (iconTimeTravel) iconTimeTravel->interactable = value;
}

void ButtonTimeTravel::ButtonPressedTimeTravel() {
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (!menu || !timeTravel || G::UI()->IsBlocked()) return;
    G::StatusBar()->OpenPanels(PanelType::TimeTravel);
    menu->timeTravel->ShowPopup();
}
