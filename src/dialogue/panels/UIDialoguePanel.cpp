/*
 * Takes a dialogue panel from the arrival of a node to its closing: the box opens, the translated
 * line is typed, then options or the runtime's next step follow. Derived panels choose the box and
 * pass their own routine to StartLine; it calls SetCurrentDialogue, InitDialogueBox and
 * StartDialogueText in this order, as each needs what the one before has set. panelState tells how
 * far the line has come, and StopLine ends it when another line or Hide cuts in.
 */
#include "dialogue/panels/UIDialoguePanel.h"

#include <algorithm>
#include <cmath>

#include "core/engine/CDebug.h"
#include "dialogue/panels/DialogueLine.h"
#include "dialogue/panels/RewardInventoryItem.h"
#include "dialogue/scene/UIDialogue.h"
#include "platform/data/Locales.h"
#include "platform/text/Utf8.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIDialoguePanel)

// All is set up here and not in Start, which would come after the first Show and wipe it.
void UIDialoguePanel::Awake() {
    // The height of the template is kept, as it is both the least height of a box and the one it
    // is reset to.
    _textHeightOriginal = panelTextDialogueRect->Size().y;
    canvasGroup->alpha = 0;
    imageRedAlert->object->SetActive(false);
    panelTimeRemaining->object->SetActive(false);
    panelDialogueOption->object->SetActive(false);
    panelTextDialogue->object->SetActive(false);
    Locales::OnChanged() += {this, &UIDialoguePanel::OnLanguageChanged};
}

// ---- A node arrives

void UIDialoguePanel::Show(KD::NodeDataPtr) {
    Open();
}

void UIDialoguePanel::showCharacter(KD::NodeDataPtr, bool) {
    Open();
}

void UIDialoguePanel::Open() {
    // Completed and not killed, so that FinishHiding still runs and the callbacks waiting for it
    // are called before the panel is used again.
    hiding.Complete();
    object->SetActive(true);
}

void UIDialoguePanel::Reset(KD::NodeDataPtr data) {
    // When the callback runs, isActive is false, so ShowsAnother no longer holds and Show goes on
    // with the node instead of coming back here.
    Hide(KD::FromHere({this, [this, data] { Show(data); }}));
}

bool UIDialoguePanel::ShowsAnother(const KD::NodeData& data) const {
    return isActive && !hiding && dialogueData && dialogueData->tag != data.tag;
}

void UIDialoguePanel::StartLine(Routine showing) {
    StopLine();
    lineRoutine = StartRoutine(std::move(showing));
}

void UIDialoguePanel::StopLine() {
    lineRoutine.Stop();
    typingRoutine.Stop();
    // A stopped routine never reaches its own BlockInput(false). isAnimating belongs to the whole
    // dialogue, so it is released only if this panel has set it.
    if (blocksInput) BlockInput(false);
    panelState = DialoguePanelStateEnum::idle;
}

void UIDialoguePanel::BlockInput(bool isBlocked) {
    blocksInput = isBlocked;
    if (dialogue) dialogue->isAnimating = isBlocked;
}

bool UIDialoguePanel::HasVariable(const std::string& name) const {
    return dialogueData && dialogueData->extraVars.contains(name);
}

// The runtime gives the same record again for the next line of a node.
void UIDialoguePanel::SetCurrentDialogue(KD::NodeDataPtr data) {
    // Leaving early keeps _isOptionShowed, which AnimateTextFinish asks before it starts the
    // options.
    if (data == dialogueData) return;
    dialogueData = data;
    _dialogueType = UIDialogue::GetExtraVarDialogueType(*data);
    if (_dialogueType == DialogueTypeEnum::none) _dialogueType = DialogueTypeEnum::normal;  // misspelt
    _optionType = UIDialogue::GetExtraVarDialogueOptionType(*data);
    _actionType = UIDialogue::GetExtraVarDialogueActionType(*data);
    _extraVarPauseHere = UIDialogue::GetDialogueExtraVarPauseHere(*data);
    _isOptionShowed = false;
}

// ---- Its box opens

Routine UIDialoguePanel::InitDialogueBox(DialogueBox box) {
    BlockInput(true);
    panelState = DialoguePanelStateEnum::animatingBox;
    imageRedAlert->object->SetActive(false);

    // The first line fades the whole panel in, a change of type closes the old box first, and a
    // further line of the same type goes on without either wait.
    if (!isActive) {
        isActive = true;
        FadeTo(canvasGroup, 1, BoxTime());
        co_await Wait(BoxTime(2));
    } else if (_dialogueType != _previousDialogueType) {
        ResetDialoguePanel();
        co_await Wait(BoxTime(4));
    }
    // Set only now, because ResetDialoguePanel above has to clear the old box.
    currentBox = box;
    co_await ShowDialogueBox();
    _previousDialogueType = _dialogueType;
    co_await Wait(BoxTime());

    BlockInput(false);
    if (_dialogueType == DialogueTypeEnum::phoneCall) SkipComments();  // the others are who listens
}

void UIDialoguePanel::SkipComments() {
    // Four comments give index 3. The size becomes an int before 1 is taken off, so an empty list
    // gives -1 and then 0 instead of a huge number.
    dialogueData->commentIndex = std::max(int(dialogueData->comments.size()) - 1, 0);
}

Routine UIDialoguePanel::InitCompleteString() {
    // The key also stands in as the text, so a line without a translation is shown as its key.
    lineKey = _stringDialogueComplete = DialogueLine::KeyOf(*dialogueData, dialogueData->commentIndex);
    co_await NextFrame();  // an icon that the last option has brought needs room in the box
    if (lineKey.empty() || TranslateLine()) co_return;
    co_await WaitReal(0.25_s);
    CDebug::Log("breaking out of unlocalizable string: ", lineKey);
}

bool UIDialoguePanel::TranslateLine() {
    std::optional<std::string> translated = DialogueLine::Translate(lineKey);
    if (translated) _stringDialogueComplete = *translated;
    return translated.has_value();
}

void UIDialoguePanel::OnLanguageChanged() {
    // An empty key means that no line is open, as after ResetDialoguePanel.
    if (lineKey.empty() || !TranslateLine()) return;
    using enum DialoguePanelStateEnum;
    bool isWritten = panelState == idle || panelState == showOption;
    UpdateDialogueText(isWritten ? _stringDialogueComplete : "");  // else it goes on appearing
    if (currentBox.rect) ResizeTo(currentBox.rect, CalculatePanelSize(), BoxTime());
}

Routine UIDialoguePanel::ShowDialogueBox() {
    co_await InitCompleteString();

    const DialogueBox& box = currentBox;
    box.text->object->SetActive(true);
    UpdateDialogueText("");
    // A box that was closed starts invisible and fades in; one that is still open keeps its alpha
    // and does not flash.
    if (!box.panel->object->IsActive()) box.panel->alpha = 0;
    box.panel->object->SetActive(!_stringDialogueComplete.empty());
    // The size is worked out here, after the new line has been handed to the text, but the box
    // grows only when it has faded in.
    auto grow = [rect = box.rect, size = CalculatePanelSize(), time = BoxTime()] {
        ResizeTo(rect, size, time);
    };
    FadeTo(box.panel, 1, BoxTime()).OnComplete({this, grow});
    box.text->margins.bottom = RoomForReward();
    // There is only room for a reward if dialogue exists, so it needs no check of its own.
    if (RoomForReward() > 0) dialogue->rewardInventoryItem->MoveInto(*box.text->object);
}

float UIDialoguePanel::RoomForReward() const {
    RewardInventoryItem* reward = dialogue ? dialogue->rewardInventoryItem.Get() : nullptr;
    return reward && reward->isShown ? reward->itemHeight : 0;
}

Vector2 UIDialoguePanel::CalculatePanelSize() const {
    constexpr float lowestText = 125;
    float edges = 2 * std::abs(currentBox.text->object->AnchoredPosition().y);
    // The bottom margin may still be that of an earlier line, so it is taken out here and the
    // present room is added at the end. With a text offset of 30, a text 200 high gives 60 + 200 =
    // 260, and a very short one 60 + 125 = 185. The limit applies before the reward's room is
    // added.
    float text = currentBox.text->PreferredHeight() - currentBox.text->margins.bottom;
    float height = std::min(edges + std::max(text, lowestText), currentBox.highest);
    return {currentBox.rect->Size().x, std::max(height, _textHeightOriginal) + RoomForReward()};
}

// ---- The line appears letter by letter, like on a typewriter

// Its beginning may be the key of another text ("No"), so it is written as it is.
void UIDialoguePanel::UpdateDialogueText(std::string shown) {
    if (!currentBox.text) return;
    currentBox.text->SetWhole(_stringDialogueComplete);
    TableLocalizationManager::SetPlainText(currentBox.text, std::move(shown));
}

void UIDialoguePanel::StartDialogueText() {
    panelState = DialoguePanelStateEnum::animatingText;
    typingRoutine = StartRoutine(AnimateTextTyping());
}

Routine UIDialoguePanel::AnimateTextTyping() {
    size_t shown = 0;
    do {
        // At least one letter is added each time, so the loop ends even if textSpeed is 0. With
        // textSpeed 3, seven letters appear as 3, 6 and then all. The whole string is read anew at
        // each step, so a change of language carries on in the new text. An empty line passes once
        // and still finishes.
        shown += size_t(std::max(textSpeed, 1));
        UpdateDialogueText(Utf8::Cut(_stringDialogueComplete, 0, shown));
        co_await WaitReal(Seconds(speedTyping));
    } while (shown < Utf8::Length(_stringDialogueComplete));
    AnimateTextFinish();
}

void UIDialoguePanel::AnimateTextFinish() {
    // Makes a second call harmless, so options and KD::Next are not started twice for one line.
    if (panelState != DialoguePanelStateEnum::animatingText) return;
    typingRoutine.Stop();
    UpdateDialogueText(_stringDialogueComplete);
    if (dialogue) dialogue->RunAutoPlay();

    if (!_isOptionShowed && _optionType != DialogueOptionTypeEnum::none) {
        lineRoutine = StartRoutine(ShowOption());
    } else {
        // Set before KD::Next, which may bring the next line at once.
        panelState = DialoguePanelStateEnum::idle;
        if (!_extraVarPauseHere) KD::Next();
    }
    if (dialogue) dialogue->UpdateTextContinue();
}

void UIDialoguePanel::OnPressedAvatar() {
    if (!dialogueData || !dialogueData->sprite) return;
    if (std::optional<int> who = SpeakerTag(dialogueData->tag).id)
        OnEventShowCharacterCard(dialogueData->sprite, *who);
}

// ---- It closes

Routine UIDialoguePanel::HideDialogueBox(Action callback) {
    // Closes the box alone; isActive and the panel's alpha stay as they are.
    co_await Wait(BoxTime());
    if (currentBox.panel && currentBox.panel->object->IsActive()) {
        FadeTo(currentBox.panel, 0, BoxTime());
        co_await Wait(BoxTime());
    }
    ResetDialoguePanel();
    callback();
}

void UIDialoguePanel::ResetDialoguePanel() {
    if (!currentBox.panel) return;
    // Without its key, a change of language cannot write the line back into the closed box.
    lineKey.clear();
    // A fade or growth still running would undo the reset below.
    Tween::KillAll(currentBox.panel);
    Tween::KillAll(currentBox.rect);
    currentBox.rect->SetHeight(_textHeightOriginal);
    currentBox.text->SetWhole("");
    TableLocalizationManager::SetPlainText(currentBox.text, "");
    currentBox.panel->object->SetActive(false);
}

void UIDialoguePanel::Hide(Action callback) {
    if (!object->IsActiveSelf()) return;
    // Each caller during one fade is kept in the list, and the single fade below serves them all.
    // If the object is already off, the callback is not kept or called.
    onHidden.push_back(std::move(callback));
    if (hiding) return;

    StopLine();
    panelState = DialoguePanelStateEnum::animatingBox;
    HideAllButton();
    StopChoiceTimer();
    hiding = FadeTo(canvasGroup, 0, BoxTime(2)).OnComplete({this, &UIDialoguePanel::FinishHiding});
}

void UIDialoguePanel::FinishHiding() {
    isActive = false;
    panelState = DialoguePanelStateEnum::idle;
    ResetDialoguePanel();
    HideFinish();
    // The list is emptied before the calls, so a callback may hide the panel again and add to it
    // without disturbing this loop.
    for (const Action& callback : std::exchange(onHidden, {})) callback();
}
