/*
 * Runs a routine from each enabling that steps the timer down once a second and writes it as
 * minutes and seconds.
 */
#include "ui/effects/DynamiteTextCounter.h"

#include "platform/text/Format.h"

REGISTER_CLASS(DynamiteTextCounter)

void DynamiteTextCounter::OnEnable() {
    StartRoutine(Count());
}

Routine DynamiteTextCounter::Count() {
    while (true) {
        // After 0 comes -1 and so 60: "00:00" is followed by "01:00", and a round takes 61 steps.
        if (--timer < 0) timer = 60;
        if (textCounter) textCounter->SetText(GetShortTime(timer));
        co_await Wait(1_s);
    }
}

std::string DynamiteTextCounter::GetShortTime(float time) {
    int seconds = int(time);
    return Format("{0:00}:{1:00}", seconds % 3600 / 60, seconds % 60);
}
