#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// The text on a button, also while that is hidden.
inline Text* LabelOf(const Button* button) {
    return button->object->GetComponentInChildren<Text>(Inactive::Include);
}
