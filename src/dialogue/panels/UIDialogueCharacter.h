#pragma once

#include "dialogue/panels/UIDialoguePanel.h"
#include "ui/effects/DialogBoxShake.h"

// A speaker on the left or on the right: portrait, name, and the line as speech, thought, chat or call.
class UIDialogueCharacter : public UIDialoguePanel {
public:
    CLASS(UIDialogueCharacter, UIDialoguePanel)

    using UIDialoguePanel::Show;
    void Show(KD::NodeDataPtr data) override;
    void SetMirror(float direction);  // 1 or -1
    void ShowPictureOnly(KD::NodeDataPtr data);

    // Called by dialogue files
    void MaximizeCharacterCircle();
    void PlayVFXCharacter(std::string name);
    void FadeOutVFXCharacter(float time);
    void StopVFXCharacter();

    Ref<DialogBoxShake> characterCircleShake;  // armed by the scene
    Ref<SceneObject> panelImageCharacter;      // its scale tells who speaks
};
