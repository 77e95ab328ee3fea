/*
 * Counts only uncovered frames: a wait of 3 seconds with a popup open for 2 takes about 5.
 */
#include "ui/framework/WaitUntilSeen.h"

#include "platform/base/Time.h"
#include "ui/popups/UIPopupManager.h"

Routine WaitUntilSeen(Seconds time) {
    for (double seen = 0; seen < time.value; co_await NextFrame()) {
        bool isCovered = G::Popup()->Cover().IsShown() || G::Popup()->IsPopupActive();
        if (!isCovered) seen += Time::Delta();
    }
}
