/*
 * Plays a question node in one routine: it takes over the node, fades in the picture of the
 * current line, opens the speech box and then starts the text. An accepted option hides the panel,
 * which lets go of the node once it is hidden.
 */
#include "dialogue/panels/UIDialogueQuestion.h"

#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIDialogueQuestion)

void UIDialogueQuestion::Awake() {
    UIDialoguePanel::Awake();
    _poolButtonOptionText.Init("Button Option", prefabButtonOption, containerButtonOption, 2);
}

void UIDialogueQuestion::Show(KD::NodeDataPtr data) {
    Open();
    imageCharacter->SetAlpha(0);
    StartLine(ShowDialogue(std::move(data)));
}

Routine UIDialogueQuestion::ShowDialogue(KD::NodeDataPtr data) {
    SetCurrentDialogue(data);
    UpdateUI();
    co_await InitDialogueBox(SpeechBox());
    StartDialogueText();
}

void UIDialogueQuestion::UpdateUI() {
    size_t line = size_t(dialogueData->commentIndex);
    // `sprites` runs parallel to the visible comments; an index past its end shows no picture.
    imageCharacter->ShowSprite(line < dialogueData->sprites.size() ? dialogueData->sprites[line] : nullptr);
    FadeTo(imageCharacter, 1, 0.15_s);
    textName->SetText(SpeakerTag(dialogueData->tag).name);
}

void UIDialogueQuestion::OptionSelected(int value, bool isSuccess) {
    UIDialoguePanel::OptionSelected(value, isSuccess);
    if (isSuccess) Hide({});
}

void UIDialogueQuestion::HideFinish() {
    UIDialoguePanel::HideFinish();
    dialogueData = nullptr;
}
