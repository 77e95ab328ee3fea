#pragma once

#include "dialogue/panels/UIDialoguePanel.h"

// A question with a picture for each of its lines. No dialogue asks for it yet.
class UIDialogueQuestion : public UIDialoguePanel {
public:
    CLASS(UIDialogueQuestion, UIDialoguePanel)
    FIELDS(imageCharacter)

    using UIDialoguePanel::Show;
    void Show(KD::NodeDataPtr data) override;
    void UpdateUI() override;
    void OptionSelected(int value, bool isSuccess) override;
    void HideFinish() override;

    Ref<Image> imageCharacter;

protected:
    void Awake() override;

private:
    Routine ShowDialogue(KD::NodeDataPtr data);
};
