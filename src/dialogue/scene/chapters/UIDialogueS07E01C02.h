#pragma once

#include "dialogue/scene/UIDialoguePrefab.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// "Game over", until the player says that it is not.
class UIDialogueS07E01C02 : public UIDialoguePrefab {
public:
    CLASS(UIDialogueS07E01C02, UIDialoguePrefab)
    FIELDS(_textGameOver, nextButton)
    METHODS(UI_ShowGameOver)

    void UI_ShowGameOver();  // the button leads on
    void OnClick();

    Ref<Text> _textGameOver;
    Ref<Button> nextButton;

protected:
    void Awake() override;

private:
    Tween growing;
};
