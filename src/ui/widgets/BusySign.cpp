/*
 * Shows its object and hides it after `longest` seconds of real time; another Show starts that
 * wait anew.
 */
#include "ui/widgets/BusySign.h"

#include "platform/ui/Canvas.h"

REGISTER_CLASS(BusySign)

void BusySign::Show() {
    object->SetActive(true);
    SetOrder(105);
    hiding.Stop();
    hiding = StartRoutine(HideLater());
}

void BusySign::SetOrder(int order) {
    if (auto* canvas = object->GetComponent<Canvas>()) canvas->order = order;
}

Routine BusySign::HideLater() {
    co_await WaitReal(Seconds(longest));
    Hide();
}
