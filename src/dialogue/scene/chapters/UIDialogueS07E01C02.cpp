/*
 * Shows a text that grows to twice its size in a second, and a button whose click hides both and
 * leads the dialogue on. `growing` keeps the tween, so that a new showing or a click can stop it.
 */
#include "dialogue/scene/chapters/UIDialogueS07E01C02.h"

#include "dialogue/scene/UIDialogue.h"
#include "menus/UIManager.h"

REGISTER_CLASS(UIDialogueS07E01C02)

void UIDialogueS07E01C02::Awake() {
    _textGameOver->object->SetActive(false);
    nextButton->object->SetActive(false);
    nextButton->OnClick += {this, &UIDialogueS07E01C02::OnClick};
}

void UIDialogueS07E01C02::UI_ShowGameOver() {
    growing.Kill();
    _textGameOver->object->SetLocalScale({0, 0, 1});
    _textGameOver->object->SetActive(true);
    nextButton->object->SetActive(true);
    growing = ScaleTo(_textGameOver->object, {2, 2, 1}, 1_s);
}

void UIDialogueS07E01C02::OnClick() {
    // While the UI is blocked, a click changes nothing and the button stays for another.
    if (G::UI()->IsBlocked()) return;
    growing.Kill();
    _textGameOver->object->SetActive(false);
    nextButton->object->SetActive(false);
    KD::Next();
}
