#pragma once

// All widgets that hold a value. "Value changed" is raised when the value really changes, by the player or by
// code, and never otherwise; the silent setters raise nothing. Content binds its listeners like
// Button::onClick; they are called first and given the new value.
#include "platform/ui/Dropdown.h"
#include "platform/ui/InputField.h"
#include "platform/ui/Slider.h"
#include "platform/ui/Toggle.h"
