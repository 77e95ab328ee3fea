#pragma once

#include "dialogue/panels/UIDialoguePanel.h"
#include "ui/effects/DialogBoxShake.h"

// A speaker on the left or on the right: portrait, name, and the line as speech, thought, chat or call.
class UIDialogueCharacter : public UIDialoguePanel {
public:
    CLASS(UIDialogueCharacter, UIDialoguePanel)
    FIELDS(characterCircleShake, distortMat, panelImageCharacter, portrait, buttonAvatar, imageCharacter,
           imageCharacter2, imageAura, panelDialogueBox, panelDialogueThinkingBox, panelDialogueChat,
           plateName, panelTextDialogueCloud, panelTextDialogueRectCloud, textDialogueCloud, phoneChat,
           panelTextDialogueChatFake, panelTextDialogueRectChatFake, textDialogueChatting, textChattingName,
           imageChattingChar, phoneCall, callCharImages, callCharRTs, textCallName, imageEasterEgg)
    METHODS(MaximizeCharacterCircle, PlayVFXCharacter, FadeOutVFXCharacter, StopVFXCharacter)

    static constexpr float SpeakerScale = 1.7f, ListenerScale = 1.3f;  // of panelImageCharacter

    using UIDialoguePanel::Show;
    void Show(KD::NodeDataPtr data) override;
    void showCharacter(KD::NodeDataPtr data, bool isLeft) override;
    void SetMirror(float direction);  // 1 or -1
    void ShowPictureOnly(KD::NodeDataPtr data);
    void AnimateTextFinish() override;
    void UpdateUI() override;
    void HideFinish() override;

    // Called by dialogue files
    void MaximizeCharacterCircle();
    void PlayVFXCharacter(std::string name);
    void FadeOutVFXCharacter(float time);
    void StopVFXCharacter();

    Ref<DialogBoxShake> characterCircleShake;  // armed by the scene
    Ref<SceneObject> panelImageCharacter;      // its scale tells who speaks

    // ---- The rest of its template
    std::shared_ptr<Material> distortMat;
    Ref<SceneObject> portrait;  // the two pictures, which turn to the other speaker
    Ref<Button> buttonAvatar;   // over the face
    Ref<Image> imageCharacter, imageCharacter2, imageAura;
    // Where the options go: above the open box, or below the telephone's message
    Ref<SceneObject> panelDialogueBox, panelDialogueThinkingBox, panelDialogueChat;
    Ref<SceneObject> plateName;
    Ref<CanvasGroup> panelTextDialogueCloud;
    Ref<SceneObject> panelTextDialogueRectCloud;
    Ref<Text> textDialogueCloud;
    Ref<SceneObject> phoneChat;
    Ref<CanvasGroup> panelTextDialogueChatFake;
    Ref<SceneObject> panelTextDialogueRectChatFake;
    Ref<Text> textDialogueChatting, textChattingName;
    Ref<Image> imageChattingChar;
    Ref<SceneObject> phoneCall;
    std::vector<Ref<Image>> callCharImages;
    std::vector<Ref<SceneObject>> callCharRTs;
    Ref<Text> textCallName;
    Ref<Image> imageEasterEgg;

protected:
    void Awake() override;
    Vector2 CalculatePanelSize() const override;

private:
    Routine ShowDialogue(KD::NodeDataPtr data);
    DialogueBox ChooseBox();
    void StepForward();
    void StepBack();

    void SetAvatar();
    void ShowCallers();
    Routine ShowPortrait(std::shared_ptr<Sprite> sprite);
    Image& FrontImage() const { return _isFirstImageActive ? *imageCharacter : *imageCharacter2; }
    void CheckCharacterCircleShake();
    void ShowEasterEgg(int nodeID);

    bool _isFirstImageActive = true;
    RoutineHandle portraitRoutine;
    Vector2 _easterEggOriginalPosition;
    Ref<Image> currentVFX;  // the picture that is distorted
    Tween distortion;       // until it has faded out
};
