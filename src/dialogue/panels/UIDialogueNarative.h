/*
 * Declares the narrator's panel, which has two alternative boxes and places them at the top,
 * middle or bottom. ShowDialogue joins the private steps into one routine, and IntroduceCharacters
 * comes after it where a node asks for it.
 */
#pragma once

#include "dialogue/panels/UIDialoguePanel.h"

// The narrator's lines, with or without somebody's picture beside them.
class UIDialogueNarative : public UIDialoguePanel {
public:
    CLASS(UIDialogueNarative, UIDialoguePanel)
    FIELDS(prefabButtonImage, panelCharacterCircle, imageCharacterCircle, imageCharacter,
           panelTextDialogueWithoutCharacter, panelTextDialogueRectWithoutCharacter,
           textDialogueWithoutCharacter, containerTop)

    using UIDialoguePanel::Show;
    void Show(KD::NodeDataPtr data) override;
    void AnimateTextFinish() override;

    // ---- Its template
    Ref<UIDialogueButtonImage> prefabButtonImage;
    Ref<CanvasGroup> panelCharacterCircle;
    Ref<Image> imageCharacterCircle, imageCharacter;
    // The box for text alone; ChooseBox switches between it and the inherited one.
    Ref<CanvasGroup> panelTextDialogueWithoutCharacter;
    Ref<SceneObject> panelTextDialogueRectWithoutCharacter;
    Ref<Text> textDialogueWithoutCharacter;
    Ref<SceneObject> containerTop;  // a column of the boxes and the options

protected:
    void Awake() override;

private:
    Routine ShowDialogue(KD::NodeDataPtr data);
    // Reads dialogueData, so the node must be stored first.
    DialogueBox ChooseBox();
    void UpdateDialogueCharacterCircle(const std::string& whom);
    // The position none counts as top.
    void SetDialoguePosition(DialogueBoxPositionEnum position);
    Routine IntroduceCharacters();
};
