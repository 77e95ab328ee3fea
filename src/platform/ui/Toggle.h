#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Graphic.h"

class ToggleGroup;

class Toggle : public Selectable, public PointerClickHandler {
public:
    CLASS(Toggle, Selectable)
    FIELDS(isOn, group, checkmark, onValueChanged)
    OPTIONAL(group, checkmark)

    bool IsOn() const { return isOn; }
    void SetOn(bool on) { Set(on, true); }
    void SetOnSilently(bool on) { Set(on, false); }  // also for the one that its group switches off

    Event<bool> OnValueChanged;
    std::string onValueChanged;  // content's listener
    Ref<ToggleGroup> group;
    Ref<Graphic> checkmark;  // shown while on

    void OnPointerClick(PointerEvent event) override;

protected:
    void OnEnable() override { ShowState(); }

private:
    void Set(bool on, bool notify);
    void Apply(bool on, bool notify);
    void ShowState();

    bool isOn = false;
};

// Exactly one of its toggles is on. The one that was on hears of it before the new one.
class ToggleGroup : public Component {
public:
    CLASS(ToggleGroup, Component)
    std::vector<Toggle*> Toggles() const;  // in hierarchy order, hidden ones included
    Toggle* Active() const;                // the one that is on

protected:
    void Start() override;  // switches the first one on when content has left all off
};
