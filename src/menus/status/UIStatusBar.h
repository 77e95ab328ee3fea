#pragma once

#include "platform/ui/Text.h"

ENUM(StatusBarType, exp, energy, money, voltecCoin)

// A value by itself; experience and energy with how much there can be.
class UIStatusBar : public Component {
public:
    CLASS(UIStatusBar, Component)
    FIELDS(textValue, type, buttonAdd)
    METHODS(UI_PressedAdd)

    void SetValueMax(double value) { _valueMax = value; }  // before the value
    void SetValue(double value);
    void UI_PressedAdd() {}

    Ref<Text> textValue;
    StatusBarType type = StatusBarType::exp;
    Ref<SceneObject> buttonAdd;

protected:
    void Start() override;

private:
    double _value = 0, _valueMax = 0;
};
