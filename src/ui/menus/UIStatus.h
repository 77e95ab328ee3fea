#pragma once

#include "core/records/CurrencyType.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// The status bar: what the player owns.
class UIStatus : public Component {
public:
    CLASS(UIStatus, Component)
    FIELDS(textKey, textMoney, textVivuziv, keyButton, cashButton, vivuzivButton)

    void UpdateUI();

    Ref<Text> textKey, textMoney, textVivuziv;
    Ref<Button> keyButton, cashButton, vivuzivButton;  // things that the player receives fly there

protected:
    void OnEnable() override;
    void OnDisable() override;
};
