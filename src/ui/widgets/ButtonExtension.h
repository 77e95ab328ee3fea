#pragma once

#include "core/engine/Logger.h"
#include "platform/ui/Button.h"

// A button that runs one callback, and can have a cooldown: it refuses further presses for some seconds
// afterwards. Its callback replaces the button's own click event.
class ButtonExtension : public Button {
public:
    CLASS(ButtonExtension, Button)
    FIELDS(Name, _delayDuration)

    // Without `autoFinish` presses are refused until the owner clears `isDelayInProgress`, or the delay has
    // run out.
    void AddListener(Action callback, bool autoFinish = true);
    void AddListener(Action callback, Seconds delayDuration);
    void AddListener(Action callback, double) = delete;  // a plain 5 would count as true: write 5_s
    virtual void Show() { object->SetActive(true); }
    virtual void Hide() { object->SetActive(false); }

    bool isDelayInProgress = false;
    Event<float> delayTimerTick;  // the seconds left, for a player who presses again too early
    std::string Name;             // for log lines

    void OnPointerClick(PointerEvent event) override;

protected:
    void Update() override;  // counts the delay down, in whole seconds of game time

private:
    static constexpr Logger Log{"[ButtonExtension]."};

    Action _callback;
    bool _autoFinish = true;
    float _delayDuration = 0;
    float _delayTime = 0;  // left
    float _tick = 1;       // until the next whole second
    bool _impatient = false;
};
