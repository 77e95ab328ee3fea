#pragma once

#include "dialogue/panels/UIDialogueButtonImage.h"
#include "dialogue/scene/DialogueVariables.h"
#include "platform/object/ObjectPool.h"
#include "platform/tween/Tween.h"
#include "ui/framework/UILayout.h"

class UIDialogue;

// What a panel does, and so what a tap on the scene means: it leads on from an idle panel, hurries a line
// that is on its way, and does nothing else.
ENUM(DialoguePanelStateEnum, idle, animatingBox, animatingText, showOption, minimize, hide)
ENUM(PhonePositionEnum, none, left, right)

// Something that a panel writes in: `rect` grows with its text, `panel` fades it.
struct DialogueBox {
    Ref<Text> text;
    Ref<SceneObject> rect;
    Ref<CanvasGroup> panel;
    float highest = 450;
};

// Shows the nodes of a dialogue: opens a box, lets the line appear, offers the options. The scene decides
// which panel shows a node, and judges which option may be taken.
//
// A node goes through Show, InitDialogueBox, StartDialogueText and AnimateTextFinish; then it waits for a tap
// or an option. Options and their countdown: DialoguePanelOptions.cpp.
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

    virtual void AnimateTextFinish();  // shows the whole line immediately
    Routine HideDialogueBox(Action callback);
    // The scene's response to OnEventDialogueOptionChoosed
    virtual void OptionSelected(int value, bool isSuccess);
    void OnPressedOption(int value);
    void OnPressedAvatar();
    void OnPressedCancel();                                   // any option can be pressed again
    SceneObject* OpenBox() const { return currentBox.rect; }  // null before the first line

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
    int textSpeed = 3;                                                    // characters a step
    float speedTyping = 0.0025f, durationAnimateShowDialogueBox = 0.25f;  // seconds

protected:
    void Awake() override;

    // ---- For the kinds of panels
    void Open();                                        // the object is there, even when it was about to hide
    bool ShowsAnother(const KD::NodeData& data) const;  // somebody else, who has to leave first
    void StartLine(Routine showing);                    // in place of the line before
    void StopLine();
    void SetCurrentDialogue(KD::NodeDataPtr data);
    void SkipComments();  // they were no lines: the next tap leaves the node
    DialogueBox SpeechBox() const { return {textDialogue, panelTextDialogueRect, panelTextDialogue}; }
    Routine InitDialogueBox(DialogueBox box);
    virtual Vector2 CalculatePanelSize() const;  // of the open box, for its text
    float RoomForReward() const;                 // the icon that rises below the line
    void ResetDialoguePanel();                   // without a fade
    void StartDialogueText();
    bool HasVariable(const std::string& name) const;
    void BlockInput(bool isBlocked);  // taps do nothing meanwhile
    Seconds BoxTime(float times = 1) const { return Seconds(durationAnimateShowDialogueBox * times); }
    void HideAllButton();
    void StopChoiceTimer();
    void ClearOptions();  // to fill the list anew
    void AddPicture(int option);
    void FadeOptionsIn();

    DialogueTypeEnum _dialogueType = DialogueTypeEnum::none;
    DialogueOptionTypeEnum _optionType = DialogueOptionTypeEnum::none;
    DialogueBox currentBox;         // the one that was opened last
    float _textHeightOriginal = 0;  // no box is lower
    Tween hiding;
    RoutineHandle lineRoutine;  // shows the node, until it only waits for the player
    ObjectPool<UIDialogueButton> _poolButtonOptionText;
    ObjectPool<UIDialogueButtonImage> _poolButtonOptionImage;

private:
    Routine InitCompleteString();
    bool TranslateLine();  // false: it stays as the file has it
    void OnLanguageChanged();
    Routine ShowDialogueBox();
    void UpdateDialogueText(std::string shown);
    Routine AnimateTextTyping();
    void FinishHiding();

    // ---- Options
    Routine ShowOption();
    void AddOption(int option);
    void ShowButton(UIDialogueButton* button, SceneObject* container);
    void FinishHidingButtons();
    bool CheckPointCompleted(int option) const;
    void StartTimer();
    void StartAnimationRedAlert();
    Routine CountDown(float seconds);

    DialogueTypeEnum _previousDialogueType = DialogueTypeEnum::none;
    bool _extraVarPauseHere = true;  // else the next node follows by itself
    bool _isOptionSelected = false;  // a press is being judged
    bool _isOptionShowed = false;
    bool blocksInput = false;
    float countDownRemaining = 0;         // seconds for the choice
    std::string lineKey;                  // the line as the file has it; empty: none is shown
    std::string _stringDialogueComplete;  // the same, translated
    RoutineHandle typingRoutine, timerRoutine;
    Tween optionFade, timerFade, seqRedAlert;
    std::vector<Action> onHidden;
    std::vector<Ref<UIDialogueButton>> _listDialogueButtonActive;
};
