#pragma once

#include "dialogue/panels/UIDialogueButtonImage.h"
#include "dialogue/scene/DialogueVariables.h"
#include "platform/object/ObjectPool.h"
#include "platform/tween/Tween.h"
#include "ui/framework/UILayout.h"

class UIDialogue;

// What a panel does, and so what a tap on the scene means: nothing, nothing, show the whole line, nothing,
// ...
ENUM(DialoguePanelStateEnum, idle, animatingBox, animatingText, showOption, minimize, hide)
ENUM(PhonePositionEnum, none, left, right)

// Shows the nodes of a dialogue: opens a box, lets the line appear, offers the options. The scene decides
// which panel shows a node, and judges which option may be taken.
class UIDialoguePanel : public UILayout {
public:
    CLASS(UIDialoguePanel, UILayout)
    FIELDS(canvasGroup, prefabButtonOption, textName, panelDialogueOption, containerButtonOption,
           containerButtonOptionImage, panelTimeRemaining, progressTimeRemaining, panelTextDialogue,
           panelTextDialogueRect, textDialogue, imageRedAlert, textSpeed, speedTyping,
           durationAnimateShowDialogueBox)
    OPTIONAL(prefabButtonOption, textName, containerButtonOptionImage)
    METHODS(OnPressedAvatar, OnPressedCancel)

    Event<UIDialoguePanel&, int> OnEventDialogueOptionChoosed;     // which one
    Event<std::shared_ptr<Sprite>, int> OnEventShowCharacterCard;  // the portrait was pressed: whose

    using UILayout::Show;
    virtual void Show(KD::NodeDataPtr data);
    virtual void showCharacter(KD::NodeDataPtr data, bool isLeft);
    using UILayout::Hide;
    void Hide(Action callback);        // not called when the panel is hidden already
    void Reset(KD::NodeDataPtr data);  // hides, then shows the node
    using UILayout::Reset;

    virtual void AnimateTextFinish();  // the whole line at once
    virtual Routine HideDialogueBox(Action callback);
    virtual void OptionSelected(int value,
                                bool isSuccess);  // the scene's answer to OnEventDialogueOptionChoosed
    void StopChoiceTimer();
    void OnPressedOption(int value);
    void OnPressedAvatar();
    void OnPressedCancel();  // any option can be pressed again

    Ref<UIDialogue> dialogue;      // set by the scene
    KD::NodeDataPtr dialogueData;  // the node that is shown; the runtime's own record
    DialoguePanelStateEnum panelState = DialoguePanelStateEnum::idle;
    DialogueActionTypeEnum _actionType = DialogueActionTypeEnum::none;

    // ---- Its template
    Ref<CanvasGroup> canvasGroup;
    Ref<UIDialogueButton> prefabButtonOption;
    Ref<Text> textName;
    Ref<CanvasGroup> panelDialogueOption;
    Ref<SceneObject> containerButtonOption, containerButtonOptionImage;
    Ref<CanvasGroup> panelTimeRemaining;
    Ref<Image> progressTimeRemaining;
    Ref<CanvasGroup> panelTextDialogue;
    Ref<SceneObject> panelTextDialogueRect;
    Ref<Text> textDialogue;
    Ref<Image> imageRedAlert;
    int textSpeed = 3;                                                    // letters a step
    float speedTyping = 0.0025f, durationAnimateShowDialogueBox = 0.25f;  // seconds
};
