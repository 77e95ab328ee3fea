/*
 * Runs one callback per accepted press and refuses others while isDelayInProgress is set. The
 * press starts the delay and Update counts it down. A press made too early turns on reports of the
 * time left, which go on until the delay ends.
 */
#include "ui/widgets/ButtonExtension.h"

#include "platform/base/Time.h"

REGISTER_CLASS(ButtonExtension)

void ButtonExtension::AddListener(Action callback, bool autoFinish) {
    _callback = std::move(callback);
    _autoFinish = autoFinish;
    Log(Name, ".AddListener : ", _callback);
}

void ButtonExtension::AddListener(Action callback, Seconds delayDuration) {
    _delayDuration = float(delayDuration.value);
    // False keeps the button refusing after the callback has returned, so that the delay can run.
    AddListener(std::move(callback), false);
}

void ButtonExtension::OnPointerClick(PointerEvent event) {
    Log(Name, ".Interactable[", IsInteractable(), "].InProgress[", isDelayInProgress,
        "].OnPointerClick : ", event ? ToString(event->position) : "");
    if (isDelayInProgress) {
        if (CDebug::IsUsingDebugLog()) Log.Error("Still in progress !!!");
        _impatient = true;
        // Tells the time left at once, without waiting for the next whole second.
        if (_delayTime > 0) delayTimerTick(_delayTime);
        return;
    }
    if (!IsInteractable()) return;

    isDelayInProgress = true;  // also for a press that the callback itself may cause
    _delayTime = _delayDuration;
    Log("callback[", _callback, "].AutoFinish[", _autoFinish, "]");
    _callback();
    isDelayInProgress = !_autoFinish;
}

void ButtonExtension::Update() {
    if (!isDelayInProgress) return;
    _tick -= float(Time::Delta());
    if (_tick > 0) return;
    _tick = 1;
    // A delay of 3 goes through 2 and 1 to 0, which is still reported to an impatient player
    // before presses are accepted again.
    _delayTime -= 1;
    if (_impatient) delayTimerTick(_delayTime);
    if (_delayTime <= 0) isDelayInProgress = _impatient = false;
}
