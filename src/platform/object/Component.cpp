/*
 * Runs a component's hooks as its state changes, from Awake to its destruction. UpdateActive
 * compares the wanted state with the present one and runs OnEnable or OnDisable only on a
 * difference, so it can be called after any change. End sets `destroying`, which makes the wanted
 * state inactive for good. Routines and timed calls are handed on to their own lists.
 */
#include "platform/object/Component.h"

#include "platform/object/Lifecycle.h"
#include "platform/object/TimedCalls.h"

REGISTER_CLASS(Component)

Component::Component() = default;
Component::~Component() = default;

std::string Component::ToString() const {
    return (object ? object->name : "") + " (" + ClassName() + ")";
}

// ---- Activity

void Component::SetEnabled(bool enable) {
    enabled = enable;
    UpdateActive();
}

bool Component::IsActiveAndEnabled() const {
    return enabled && !destroying && object && object->IsActive();
}

// Ignores `enabled`: a disabled component awakes too, but gets no OnEnable. The flag is set before
// the hook, so that a nested call can't run it twice.
void Component::RunAwake() {
    if (awoken || destroying || !object->IsActive()) return;
    awoken = true;
    Lifecycle::Run(*this, "Awake", &Component::Awake);
}

void Component::UpdateActive() {
    bool shallBeActive = awoken && IsActiveAndEnabled();
    if (shallBeActive == active) return;
    // Set before the hooks, so that a hook that changes the state again compares with the new
    // value.
    active = shallBeActive;
    if (active) {
        Lifecycle::Add(*this);
        Lifecycle::Run(*this, "OnEnable", &Component::OnEnable);
    } else {
        Lifecycle::Remove(*this);
        Lifecycle::Run(*this, "OnDisable", &Component::OnDisable);
    }
}

// ---- Destruction

void Component::End() {
    // Hooks may call Destroy again; the flag lets the second call return at once.
    if (destroying) return;
    destroying = true;
    routines.StopAll();
    UpdateActive();
    if (awoken) Lifecycle::Run(*this, "OnDestroy", &Component::OnDestroy);
}

void Component::Destroy() {
    if (destroying) return;
    End();
    // The rest would otherwise be done twice, on an object that has already let go of its
    // components.
    if (HasEnded()) return;  // a hook destroyed the whole object
    std::erase(object->components, this);
    EndReferences();
    // Not deleted here, since one of its own methods may be what called Destroy.
    Lifecycle::FreeLater(this);
}

// ---- Routines and calls for later

RoutineHandle Component::StartRoutine(Routine routine) {
    // Being disabled is no hindrance, only an inactive object is. The caller then gets an empty
    // handle.
    if (destroying || !object || !object->IsActive()) {
        Log::Error("No routine can start on " + ToString() + ": it is not active");
        return {};
    }
    return routines.Start(std::move(routine));
}

void Component::StopAllRoutines() {
    routines.StopAll();
}

void Component::CallLater(const std::string& method, Seconds delay) {
    // The name is copied and looked up only when the time has come, so a misspelt one is logged
    // then, not here.
    auto call = [this, method] {
        if (!CallByName(*this, method))
            Log::Error(ToString() + " has no method " + method + " to call later");
    };
    TimedCalls::Add(this, method, delay, call);
}

void Component::CancelCall(std::string_view method) {
    TimedCalls::Cancel(this, method);
}
