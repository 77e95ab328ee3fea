// The options of a node, and the time that the player has for them.

#include "core/engine/CDebug.h"
#include "dialogue/panels/UIDialoguePanel.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/text/ParseNumber.h"
#include "platform/ui/UiTween.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIAnimation.h"

// Files are written in the invariant culture, whatever the device's locale.
static float NumberOf(const KD::NodeData& data, const std::string& variable) {
    return float(ParseDouble(VariableOf(data, variable).ToString(), Culture::Invariant()).value_or(0));
}

// How long the warning takes to light up, and again to fade: the less time is left, the shorter.
static float SecondsOfBeat(float shareLeft) {
    // Bounds ascend and the first one above the share decides: with 0.2 left a fade takes 0.15
    // seconds, with 0.75 or more it takes 1.
    constexpr std::pair<float, float> beats[] = {{0.15f, 0.1f}, {0.25f, 0.15f}, {0.5f, 0.25f}, {0.75f, 0.5f}};
    for (auto [share, seconds] : beats)
        if (shareLeft < share) return seconds;
    return 1;
}

// Fills the panel with the node's open options, keeps input blocked for the time of the box, and
// only then starts the clock. Without an open option the state falls back to idle and no timer
// runs.
Routine UIDialoguePanel::ShowOption() {
    BlockInput(true);
    panelState = DialoguePanelStateEnum::showOption;
    _isOptionSelected = false;
    _isOptionShowed = true;

    ClearOptions();
    bool arePictures = _optionType == DialogueOptionTypeEnum::optionImage && containerButtonOptionImage;
    // Comment 0 is no option. The others keep their index as their number, even when some are left
    // out, so that a press names the right comment.
    for (int option = 1; option < int(dialogueData->comments.size()); ++option) {
        if (CheckPointCompleted(option)) continue;
        if (arePictures)
            AddPicture(option);
        else
            AddOption(option);
    }
    bool hasChoice = !_listDialogueButtonActive.empty();
    if (!hasChoice) panelState = DialoguePanelStateEnum::idle;  // a tap goes on
    FadeOptionsIn();
    co_await Wait(BoxTime());

    BlockInput(false);
    if (!hasChoice || !HasVariable("timer")) co_return;
    if (!G::Tutorial().isTutorialEnabled()) co_return StartTimer();
    // With tutorials on, the clock waits for the exit callback of this step, so reading it costs
    // none of the player's time.
    auto step = std::make_shared<TutorialData>(TutorialType::TutorialDialogue_ChoiceTimer,
                                               TutorialDialoguePosition::Top);
    step->CallbackExit = {this, &UIDialoguePanel::StartTimer};
    G::Popup()->ShowTutorialWithData(step);
}

void UIDialoguePanel::ClearOptions() {
    optionFade.Kill();
    // Hides at once what an earlier fade may have left. It also deactivates the panel, which is
    // why that is activated only afterwards.
    FinishHidingButtons();
    panelDialogueOption->object->SetActive(true);
}

void UIDialoguePanel::FadeOptionsIn() {
    optionFade = UIAnimation::FadeIn(panelDialogueOption);
}

// A pool that yields no button leaves this option out; the others still appear.
void UIDialoguePanel::AddOption(int option) {
    UIDialogueButton* button = _poolButtonOptionText.GetNewObject();
    if (!button) return;
    button->Init(dialogueData, option, {this, &UIDialoguePanel::OnPressedOption},
                 UIDialogue::GetDialogueButtonDisabled(*dialogueData, option));
    ShowButton(button, containerButtonOption);
}

void UIDialoguePanel::AddPicture(int option) {
    UIDialogueButtonImage* button = _poolButtonOptionImage.GetNewObject();
    if (!button) return;
    button->InitButtonImage(dialogueData, option, {this, &UIDialoguePanel::OnPressedOption}, false,
                            UIDialogue::GetDialogueButtonDisabled(*dialogueData, option));
    ShowButton(button, containerButtonOptionImage);
}

void UIDialoguePanel::ShowButton(UIDialogueButton* button, SceneObject* container) {
    container->SetActive(true);
    // A pooled button may lie anywhere among its siblings; moving each to the end keeps them in
    // the order of the comments.
    button->object->SetAsLastSibling();
    button->Show();
    _listDialogueButtonActive.push_back(button);
}

// The scene wants each option of such a node to be taken once.
bool UIDialoguePanel::CheckPointCompleted(int option) const {
    if (!dialogue || dialogue->checkPointNodeDataID.empty()) return false;
    // Options count from 1 and this list from 0: option 2 is looked up in taken[1]. An option
    // beyond the end of the list counts as not yet taken.
    const std::vector<bool>& taken = dialogue->listCheckpoint;
    return option <= int(taken.size()) && taken[size_t(option - 1)] &&
           G::Chapter().GenerateKeldID(dialogueData->nodeID) == dialogue->checkPointNodeDataID;
}

// Buttons can still be pressed while they fade, and a file may name a default that is none of them.
void UIDialoguePanel::OnPressedOption(int value) {
    CDebug::Log("_isOptionSelected : ", _isOptionSelected);
    bool isOption = value >= 1 && value < int(dialogueData->comments.size());
    if (panelState != DialoguePanelStateEnum::showOption || !isOption) return;
    // From the first press on, further ones are dropped until OnPressedCancel or a failed
    // OptionSelected resets the flag.
    if (std::exchange(_isOptionSelected, true)) return;
    OnEventDialogueOptionChoosed(*this, value);
}

// The state stays showOption and the timer goes on, so the player can choose again.
void UIDialoguePanel::OnPressedCancel() {
    _isOptionSelected = false;
}

// The answer to a press. On failure only the flag is reset, which leaves the buttons and the timer
// as they were.
void UIDialoguePanel::OptionSelected(int value, bool isSuccess) {
    CDebug::Log("Option choosed ", value, " is Success ", isSuccess);
    _isOptionSelected = isSuccess;
    if (!isSuccess) return;
    panelState = DialoguePanelStateEnum::idle;
    dialogueData->commentIndex = value;  // which the runtime follows
    StopChoiceTimer();
    HideAllButton();
}

void UIDialoguePanel::HideAllButton() {
    if (!panelDialogueOption->object->IsActiveSelf()) return;
    optionFade.Kill();
    optionFade = UIAnimation::FadeOutRelative(panelDialogueOption, 0.25_s,
                                              {this, &UIDialoguePanel::FinishHidingButtons});
}

// Ends the fade of HideAllButton, and is called directly by ClearOptions. The list is emptied
// here, so a second call finds no buttons to hide.
void UIDialoguePanel::FinishHidingButtons() {
    for (UIDialogueButton* button : std::exchange(_listDialogueButtonActive, {}))
        if (button) button->object->SetActive(false);
    // The container for pictures may be missing; ShowOption then uses text buttons.
    for (SceneObject* container : {containerButtonOption.Get(), containerButtonOptionImage.Get()})
        if (container) container->SetActive(false);
    panelDialogueOption->object->SetActive(false);
}

// ---- The time that is left

void UIDialoguePanel::StartTimer() {
    float seconds = dialogueData ? NumberOf(*dialogueData, "timer") : 0;
    // A missing or unreadable number reads as 0 and means no timer. The state is checked again
    // because a tutorial may have come in between.
    if (seconds <= 0 || panelState != DialoguePanelStateEnum::showOption) return;
    timerRoutine.Stop();
    timerRoutine = StartRoutine(CountDown(seconds));
    seqRedAlert.Kill();
    // Comes after the assignment of timerRoutine, which it reads to decide whether to blink at
    // all.
    StartAnimationRedAlert();
}

// A beat that has begun comes to its end, also when the choice is made.
void UIDialoguePanel::StartAnimationRedAlert() {
    // Each beat calls this again when it completes, so the blinking goes on until timerRoutine is
    // empty, and then the image is hidden. With 4 of 10 seconds left the share is 0.4, so a beat
    // is two fades of 0.25 seconds.
    imageRedAlert->object->SetActive(bool(timerRoutine));
    if (!timerRoutine) return;
    imageRedAlert->SetAlpha(0);
    Seconds beat(SecondsOfBeat(progressTimeRemaining->fillAmount));
    seqRedAlert = Sequence(imageRedAlert)
                      .Append(FadeTo(imageRedAlert, 1, beat))
                      .Append(FadeTo(imageRedAlert, 0, beat))
                      .OnComplete({this, &UIDialoguePanel::StartAnimationRedAlert});
}

Routine UIDialoguePanel::CountDown(float seconds) {
    timerFade.Kill();
    panelTimeRemaining->object->SetActive(true);
    timerFade = UIAnimation::FadeIn(panelTimeRemaining);
    // The bar is set before the frame's time is taken off, so it starts full. The last frame may
    // overshoot zero, hence the explicit 0 after the loop.
    for (countDownRemaining = seconds; countDownRemaining > 0; co_await NextFrame()) {
        progressTimeRemaining->fillAmount = countDownRemaining / seconds;
        countDownRemaining -= float(Time::Delta());
    }
    progressTimeRemaining->fillAmount = 0;
    // The default takes the same way as a tap, so it is dropped while another choice is being
    // handled. An unreadable number becomes 0, which is no option.
    if (HasVariable("defaultChoice")) OnPressedOption(int(NumberOf(*dialogueData, "defaultChoice")));
    // Comes last, because it stops the very routine that runs here.
    StopChoiceTimer();
}

void UIDialoguePanel::StopChoiceTimer() {
    // Both a choice and the end of the countdown lead here; whichever comes second finds no timer
    // and does not fade the bar again.
    if (!timerRoutine) return;
    timerRoutine.Stop();
    timerFade.Kill();
    timerFade = UIAnimation::FadeOutRelative(
        panelTimeRemaining,
        {panelTimeRemaining.Get(), [bar = panelTimeRemaining] { bar->object->SetActive(false); }});
}
