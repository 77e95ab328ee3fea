#include "ui/widgets/BusySign.h"

REGISTER_CLASS(BusySign)

void BusySign::Show() {
    object->SetActive(true);
    hiding.Stop();
    hiding = StartRoutine(HideLater());
}

Routine BusySign::HideLater() {
    co_await WaitReal(Seconds(longest));
    OnTooLate();
    Hide();
}
