/*
 * Keeps two toggles opposite to each other and reports a press on either as one value.
 */
#include "accounts/settings/OnOffToggles.h"

void ShowOnOff(Toggle* on, Toggle* off, bool isOn) {
    // Silent, because a change event from here would call the handler in BindOnOff again.
    on->SetOnSilently(isOn);
    off->SetOnSilently(!isOn);
}

void BindOnOff(Toggle* on, Toggle* off, Callback<bool> set) {
    auto change = [=](bool isOn) {
        ShowOnOff(on, off, isOn);
        set(isOn);
    };
    on->OnValueChanged += {on, change};
    // Switching "off" on means the setting is false, hence the negation.
    off->OnValueChanged += {off, [=](bool isOff) { change(!isOff); }};
}
