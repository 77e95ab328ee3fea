/*
 * Keeps the game's clock as offsets added to the device's time, so nothing here has to tick. Each
 * call to Now works out the sum afresh, and a changed offset therefore counts at once for whoever
 * asks next. The zone should be set before sync, which measures its difference against it.
 */
#include "core/util/ODateTime.h"

#include <optional>

#include "core/engine/CDebug.h"
#include "platform/base/PerGame.h"
#include "platform/text/DeviceClock.h"

namespace {

struct State {
    std::optional<TimeSpan> homeZone;  // none before there is a game
    TimeSpan wrapTime, timeDiff;
    bool isSynced = false;
    Event<> onTimeSynced, onTimeSyncFailed;
};

PerGame<State> state;

DateTime AtHome() {
    return state->homeZone ? DeviceClock::UtcNow() + *state->homeZone : DeviceClock::Now();
}

}  // namespace

DateTime ODateTime::Now() {
    return AtHome() + state->wrapTime + state->timeDiff;
}

void ODateTime::SetHomeZone(TimeSpan offset) {
    state->homeZone = offset;
}

TimeSpan ODateTime::WrapTime() {
    return state->wrapTime;
}

void ODateTime::SetWrapTime(TimeSpan offset) {
    state->wrapTime = offset;
}

TimeSpan ODateTime::TimeDiff() {
    return state->timeDiff;
}

void ODateTime::SetTimeDiff(TimeSpan offset) {
    state->timeDiff = offset;
}

bool ODateTime::IsSynced() {
    return state->isSynced;
}

void ODateTime::sync(DateTime online) {
    DateTime offline = AtHome();
    // Measured without wrapTime, which Now adds on top: after this it gives `online` plus
    // wrapTime.
    state->timeDiff = online - offline;

    CDebug::Log("Wrap : ", state->wrapTime);
    CDebug::Log("Offline : ", offline, ", Online : ", online, ", diff : ", state->timeDiff.TotalSeconds(),
                "\nBefore : ", offline + state->wrapTime, "\nAfter : ", Now());
    // Set before the event, so listeners that ask IsSynced get true.
    state->isSynced = true;
    state->onTimeSynced();
}

Event<>& ODateTime::OnTimeSynced() {
    return state->onTimeSynced;
}

Event<>& ODateTime::OnTimeSyncFailed() {
    return state->onTimeSyncFailed;
}
