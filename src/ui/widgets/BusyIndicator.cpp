/*
 * Show raises the canvas and starts a wait in real time that hides the object; OnDisable then sets
 * the order back to 0.
 */
#include "ui/widgets/BusyIndicator.h"

#include "platform/ui/Canvas.h"

REGISTER_CLASS(BusyIndicator)

void BusyIndicator::Show() {
    object->SetActive(true);
    SetOrder(105);
    // A former wait would hide it too early: shown at 0 s and again at 10 s, it would go at 15.
    hiding.Stop();
    hiding = StartRoutine(HideAfterTimeout());
}

void BusyIndicator::SetOrder(int order) {
    if (auto* canvas = object->GetComponent<Canvas>()) canvas->order = order;
}

Routine BusyIndicator::HideAfterTimeout() {
    co_await WaitReal(Seconds(timeout));
    Hide();
}
