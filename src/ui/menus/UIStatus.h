#pragma once

#include "accounts/UIPanelSettingNew.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// The status bar: what the player owns, and the way to the settings.
class UIStatus : public Component {
public:
    CLASS(UIStatus, Component)
    FIELDS(textKey, textMoney, textVivuziv, keyButton, cashButton, vivuzivButton, uiSetting)
    OPTIONAL(uiSetting)
    METHODS(UI_PressedSetting)

    void UpdateUI();
    void UI_PressedSetting();
    UIPanelSettingNew* GetUIPanelSetting() const { return uiSetting; }  // none until there is one

    Ref<Text> textKey, textMoney, textVivuziv;
    Ref<Button> keyButton, cashButton, vivuzivButton;  // things that the player receives fly there
    Ref<UIPanelSettingNew> uiSetting;

protected:
    void OnEnable() override;
    void OnDisable() override;
};
