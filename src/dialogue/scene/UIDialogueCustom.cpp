/*
 * Fades pictures in and out on call, hiding the characters through the UIDialogue on the same
 * object whenever a picture comes.
 */
#include "dialogue/scene/UIDialogueCustom.h"

#include "dialogue/scene/UIDialogue.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIDialogueCustom)

void UIDialogueCustom::Start() {
    _dialogue = GetComponent<UIDialogue>();
}

void UIDialogueCustom::ShowImage(Ref<Image> image) {
    image->object->SetActive(true);
    FadeTo(image, 1, 0.75_s);
    _dialogue->HideAllCharacters();
}

void UIDialogueCustom::HideImage(Ref<Image> image) {
    // A fade-in that is still running would work against the fade to 0.
    Tween::KillAll(image);
    FadeTo(image, 0, 0.5_s);
}
