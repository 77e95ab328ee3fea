#pragma once

#include <functional>

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "platform/ui/Toggle.h"

// What the developers' console is made of.

// Runs a command. Its label may change with each press.
class DebugButtonItem : public Component {
public:
    CLASS(DebugButtonItem, Component)
    FIELDS(btn, text)

    void SetBtn(const std::string& label, Action callback);
    const std::string& Label() const { return text->GetText(); }
    void SetLabel(const std::string& label);

    std::function<std::string()> UpdateLabel;
    Ref<Button> btn;
    Ref<Text> text;

private:
    void ClickBtn();
    Action callback;
};

// The tab of a category.
class DebugToggleItem : public Component {
public:
    CLASS(DebugToggleItem, Component)
    FIELDS(toggle, text)

    void Set(const std::string& label, Action callbackOnEnable, ToggleGroup* group);

    Ref<Toggle> toggle;
    Ref<Text> text;
};

// A number to change in steps, and to send off.
class DebugChangeValueItem : public Component {
public:
    CLASS(DebugChangeValueItem, Component)
    FIELDS(m_Title, m_Value, m_PlusBtns, m_MinusBtns, m_ExecuteBtn)

    void Set(const std::string& title, double initialValue, Callback<double> onExecutedNewValue);
    void UpdateValue(double value);
    void AddValue(double value) { UpdateValue(m_InternalValue + value); }
    const std::string& Title() const { return m_Title->GetText(); }

    Ref<Text> m_Title, m_Value;
    std::vector<Ref<Button>> m_PlusBtns, m_MinusBtns;  // by 1, 10 and 100
    Ref<Button> m_ExecuteBtn;                          // does nothing unless the value has changed

protected:
    void Start() override;

private:
    void ClickExecuteBtn();

    double m_InternalValue = 0, m_PreviousValue = 0;
    Callback<double> m_OnExecutedNewValue;
};
