#include "story/screens/UIPopupChapterMenuSwitch.h"

#include "accounts/TrackingManager.h"
#include "core/records/save/LevelMenuChallengeSave.h"
#include "economy/player/CurrencyEngine.h"
#include "story/managers/ChapterManager.h"
#include "ui/menus/home/UIPanelMainMenuNew.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialManager.h"

REGISTER_CLASS(UIPopupChapterMenuSwitch)

using enum TutorialType;
using enum TutorialDialoguePosition;
using enum TutorialBackgroundLayerType;

void UIPopupChapterMenuSwitch::DescribeMethods(MethodList& list) {
    list.Add("Show", With<bool, std::shared_ptr<LevelMenuChallengeSave>>(&UIPopupChapterMenuSwitch::Show));
}

void UIPopupChapterMenuSwitch::OnEnable() {
    G::Currency().OnCurrencyChanged += {_UIPopupStory.Get(), &UIPopupStory::UpdatingUI};
}

void UIPopupChapterMenuSwitch::OnDisable() {
    G::Currency().OnCurrencyChanged -= {_UIPopupStory.Get(), &UIPopupStory::UpdatingUI};
}

void UIPopupChapterMenuSwitch::Show(bool, std::shared_ptr<LevelMenuChallengeSave>) {
    if (isAnimating || isActive) return;
    Show();
    _UIPopupStory->UpdatingUI();
    CheckTutorialStory();
}

void UIPopupChapterMenuSwitch::HideFinish() {
    Super::HideFinish();
    if (UIPanelMainMenuNew* home = UIPanelMainMenuNew::myInstance()) home->UpdatingUI();
}

// ---- For a new player: what keys are for

void UIPopupChapterMenuSwitch::CheckTutorialStory() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->ID() != ChapterManager::ChapterOneID || chapter->Unlocked()) return;
    if (!G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_StoryPopup_3)) ExplainKey();
}

void UIPopupChapterMenuSwitch::ExplainKey() {
    auto step = std::make_shared<TutorialData>(Tutorial_MainMenu_StoryPopup_1, Middle, NoLayer);
    step->IsAutoDialoguePosition = false;
    step->IsEnableCloseLayer = true;
    step->ListArrow = {_UIPopupStory->keyAmountText->object->Parent()};
    step->CallbackExit = {this, &UIPopupChapterMenuSwitch::ExplainUnlocking};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPopupChapterMenuSwitch::ExplainUnlocking() {
    SceneObject* button = _UIPopupStory->unlockButton->object;
    auto step = std::make_shared<TutorialData>(Tutorial_MainMenu_StoryPopup_2, Middle, LayerHighlight);
    step->IsAutoDialoguePosition = false;
    step->SetHighLightTarget(button);
    step->ListArrow = {button};
    step->CallbackExecute = {this, &UIPopupChapterMenuSwitch::UnlockAsTaught};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPopupChapterMenuSwitch::UnlockAsTaught() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->Unlocked()) return;
    G::Tracking()->DoTrackOnce("funnel__10_c" + ToText(chapter->ID()) + "_chapter_unlocked");
    _UIPopupStory->OnClickUnlockButton();
}
