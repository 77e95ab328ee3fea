#pragma once

#include "platform/ui/Toggle.h"

// Two toggles that show one setting: "on" and "off". Pressing either of them changes both.
void ShowOnOff(Toggle* on, Toggle* off, bool isOn);
void BindOnOff(Toggle* on, Toggle* off, Callback<bool> set);
