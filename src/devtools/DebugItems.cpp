/*
 * Connects the console's items to the code that uses them: a caller hands in texts and callbacks,
 * and presses come back through the handlers registered here. For a number, the plus and minus
 * buttons change only the shown value; the execute button passes it on to the caller.
 */
#include "devtools/DebugItems.h"

#include <algorithm>

#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(DebugButtonItem)
REGISTER_CLASS(DebugToggleItem)
REGISTER_CLASS(DebugChangeValueItem)

void DebugButtonItem::SetBtn(const std::string& label, Action newCallback) {
    SetLabel(label);
    callback = std::move(newCallback);
    btn->OnClick += {this, &DebugButtonItem::ClickBtn};
}

void DebugButtonItem::SetLabel(const std::string& label) {
    TableLocalizationManager::SetPlainText(text, label);
}

// The callback runs first, so that UpdateLabel can describe the state it leaves behind. Without
// UpdateLabel the label stays as it is.
void DebugButtonItem::ClickBtn() {
    callback();
    if (UpdateLabel) SetLabel(UpdateLabel());
}

void DebugToggleItem::Set(const std::string& label, Action callbackOnEnable, ToggleGroup* group) {
    TableLocalizationManager::SetPlainText(text, label);
    toggle->group = group;
    toggle->OnValueChanged += {this, [=](bool isOn) {
                                   if (isOn) callbackOnEnable();
                               }};
}

void DebugChangeValueItem::Set(const std::string& title, double initialValue,
                               Callback<double> onExecutedNewValue) {
    TableLocalizationManager::SetPlainText(m_Title, title);
    m_OnExecutedNewValue = std::move(onExecutedNewValue);
    // The initial value counts as sent already.
    m_PreviousValue = initialValue;
    UpdateValue(initialValue);
}

void DebugChangeValueItem::Start() {
    m_ExecuteBtn->OnClick += {this, &DebugChangeValueItem::ClickExecuteBtn};
    double step = 1;
    // Buttons are paired by index: pair 0 steps by 1, pair 2 by 100. A button without a partner in
    // the other list gets no handler.
    for (size_t i = 0; i < std::min(m_PlusBtns.size(), m_MinusBtns.size()); ++i, step *= 10) {
        m_PlusBtns[i]->OnClick += {this, [this, step] { AddValue(step); }};
        m_MinusBtns[i]->OnClick += {this, [this, step] { AddValue(-step); }};
    }
}

void DebugChangeValueItem::UpdateValue(double value) {
    m_InternalValue = value;
    m_Value->SetText(ToString(value));
}

void DebugChangeValueItem::ClickExecuteBtn() {
    // Compares with the value sent last: from 5, a plus and a minus lead back to 5, and nothing is
    // sent.
    if (m_InternalValue == m_PreviousValue) return;
    m_PreviousValue = m_InternalValue;
    m_OnExecutedNewValue(m_InternalValue);
}
