/*
 * Turns a number into the text of one status entry; a new maximum shows only at the next SetValue.
 */
#include "menus/status/UIStatusBar.h"

#include "platform/text/Format.h"

REGISTER_CLASS(UIStatusBar)

void UIStatusBar::Start() {
    if (type == StatusBarType::exp) buttonAdd->SetActive(false);
}

void UIStatusBar::SetValue(double value) {
    _value = value;
    bool hasMaximum = type == StatusBarType::exp || type == StatusBarType::energy;
    textValue->SetText(FormatNumber(value) + (hasMaximum ? "/" + FormatNumber(_valueMax) : ""));
}
