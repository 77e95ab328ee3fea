/*
 * Opens a popup that lists the time travel items and refreshes the remaining time four times a
 * second. ShowPopup fills the list, shows it and only then starts the countdown. Rows are created
 * when an item first needs one and are filled anew at later openings. Hide runs the callback given
 * at opening and then lets the base class close the popup.
 */
#include "story/screens/UITimeTravel.h"

#include <utility>

#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialType.h"
#include "platform/object/Template.h"
#include "platform/text/Format.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UITimeTravel)

void UITimeTravel::ShowPopup(Action proceed) {
    // A call while the popup is open or still moving is dropped with its callback, so the one
    // stored first stays in place.
    if (isAnimating || isActive) return;
    onProceed = std::move(proceed);
    UpdateTimeTravelValues();
    Show();
    StartRoutine(CountDown());
    const UIManager& menu = *G::UI();
    if (menu.currentStateMenu == StateMenu::home && menu.currentPanelMenuType == PanelMenuType::chapter)
        G::Popup()->ShowTutorial(TutorialType::TutorialChapter_TimeTravel);
}

void UITimeTravel::UpdateTimeTravelValues() {
    CDebug::Log("[UITimeTravel].UpdateTimeTravelValues");
    const std::vector<ActiveItem*>& items = G::ActiveItem().TimeTravel.Items;
    for (size_t i = 0; i < items.size(); ++i) {
        CDebug::Log("[UITimeTravel].TimeTravelItem[ID : ", items[i]->ID(), ", Name : ", items[i]->Name(),
                    ", Duration : ", items[i]->Duration(), "]");
        if (i == timeTravelItems.size()) timeTravelItems.push_back(Instantiate(itemTemplate, container));
        timeTravelItems[i]->Init(*items[i], i);
    }
}

Routine UITimeTravel::CountDown() {
    while (true) {
        UpdateTimeTravelTimer();
        co_await WaitReal(0.25_s);
    }
}

// "1h :05m :09s", without what is over already.
static std::string FormatTime(TimeSpan left) {
    // Hours come from the total ticks, so 26 hours stay 26. 3725 seconds give "1h :02m :05s", 125
    // give "2m :05s" and 9 give "9s".
    int64_t hours = left.ticks / TimeSpan::TicksPerHour;
    const char* form = hours > 0 ? "{0}h :{1:00}m :{2:00}s" : left.Minutes() > 0 ? "{1}m :{2:00}s" : "{2}s";
    return Format(form, hours, left.Minutes(), left.Seconds());
}

void UITimeTravel::UpdateTimeTravelTimer() {
    const ActiveItem* clock = G::ActiveItem().TimeTravel.CoreItem();
    if (!clock || !clock->Activated()) return textDescription->SetText("UIPopupTimeTravel_InactiveDesc");
    G::TableLocalization()->SetStringFormat(
        textDescription,
        {"String-UI-Popup", "UIPopupTimeTravel_Desc", {FormatTime(clock->ActiveTimer.TimeRemaining())}});
}

// Only when it does close: whoever waits for that would go on twice.
void UITimeTravel::Hide() {
    if (!AcceptsInput()) return;
    // The member is emptied before the callback runs, so each callback runs at most once.
    std::exchange(onProceed, {})();
    Super::Hide();
}
