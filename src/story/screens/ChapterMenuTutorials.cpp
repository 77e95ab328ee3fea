#include "accounts/TrackingManager.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/UIPopupChapterMenuSwitch.h"

using enum TutorialType;

namespace {

using Self = UIPopupChapterMenuSwitch;

// A word about `shown`, until the player taps anywhere.
std::shared_ptr<TutorialData> Remark(TutorialType type, std::vector<StructArrow> shown, Action next = {}) {
    auto step = std::make_shared<TutorialData>(type, TutorialDialoguePosition::Middle,
                                               TutorialBackgroundLayerType::None);
    step->IsAutoDialoguePosition = false;
    step->IsEnableCloseLayer = true;
    step->ListArrow = std::move(shown);
    step->CallbackExit = std::move(next);
    return step;
}

// The player presses `button`.
std::shared_ptr<TutorialData> Request(TutorialType type, SceneObject* button, Action action,
                                      Action next = {}) {
    auto step = Remark(type, {button}, std::move(next));
    step->BackgroundLayerType = TutorialBackgroundLayerType::LayerHighlight;
    step->IsEnableCloseLayer = false;
    step->SetHighLightTarget(button);
    step->CallbackExecute = std::move(action);
    return step;
}

// `button` does what it always does, and a tap anywhere else goes on to the next step.
std::shared_ptr<TutorialData> Invitation(TutorialType type, Button* button, Action next = {}) {
    auto step = Request(type, button->object, {}, std::move(next));
    step->IsEnableCloseLayer = true;
    step->CallbackPressed = {button, [button] { button->OnClick(); }};
    return step;
}

void Show(const std::shared_ptr<TutorialData>& step) {
    G::Popup()->ShowTutorialWithData(step);
}

bool IsCompleted(TutorialType type) {
    const Tutorial* tutorial = G::Tutorial().GetTutorial(type);
    return tutorial && tutorial->Completed();
}

}  // namespace

// ---- What keys are for

bool UIPopupChapterMenuSwitch::IsStoryNew() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter && chapter->ID() == ChapterManager::ChapterOneID && !chapter->Unlocked() &&
           !chapter->Save().HOUnlocked &&
           !G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_StoryPopup_3);
}

void UIPopupChapterMenuSwitch::CheckTutorialStory() {
    if (IsStoryNew()) return ExplainKey();
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->Completed()) return;
    if (IsCompleted(Tutorial_ChestReward_Show_Key))
        ExplainWayOn();
    else if (IsCompleted(Tutorial_ChestReward_Collect_Key))
        ShowWonKey();
}

void UIPopupChapterMenuSwitch::ExplainKey() {
    SceneObject* keys = _UIPopupStory->keyAmountText->object->Parent();
    ::Show(Remark(Tutorial_MainMenu_StoryPopup_1, {keys}, {this, &Self::ExplainUnlocking}));
}

void UIPopupChapterMenuSwitch::ExplainUnlocking() {
    ::Show(Request(Tutorial_MainMenu_StoryPopup_2, _UIPopupStory->unlockButton->object,
                   {this, &Self::UnlockAsTaught}, {this, &Self::ExplainGames}));
}

void UIPopupChapterMenuSwitch::UnlockAsTaught() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->Unlocked()) return;
    G::Tracking()->DoTrackOnce("funnel__10_c" + ToText(chapter->ID()) + "_chapter_unlocked");
    _UIPopupStory->OnClickUnlockButton();
}

// Who cannot open them yet reads on: the chapter's end brings the key.
void UIPopupChapterMenuSwitch::ExplainGames() {
    if (isAnimating) return;  // it closes: the chapter that was opened begins
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || (G::Player().PlatinumKey() < 1 && !chapter->Save().HOUnlocked)) return;
    Action open = {this, [this, id = chapter->ID()] {
                       G::Tracking()->DoTrackOnce("funnel__11_c_" + ToText(id) + "_games_clicked");
                       SwitchToMinigame();
                   }};
    ::Show(Request(Tutorial_MainMenu_StoryPopup_3, GamesButton->object, open));
}

// ---- A key that a chest has brought

void UIPopupChapterMenuSwitch::ShowWonKey() {
    auto step = Remark(Tutorial_ChestReward_Show_Key, {}, {this, &Self::ExplainWayOn});
    step->BackgroundLayerType = TutorialBackgroundLayerType::LayerHighlight;
    step->AddHighLightObject(_UIPopupStory->keyAmountText->object->Parent());
    ::Show(step);
}

void UIPopupChapterMenuSwitch::ExplainWayOn() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    Button* button = chapter && chapter->Unlocked() ? _UIPopupStory->playButton : _UIPopupStory->unlockButton;
    ::Show(Invitation(Tutorial_Complete_PreviousChapter_1, button, {this, &Self::ExplainWayToKeys}));
}

void UIPopupChapterMenuSwitch::ExplainWayToKeys() {
    ::Show(Invitation(Tutorial_Complete_PreviousChapter_2, GamesButton));
}

// ---- The games

void UIPopupChapterMenuSwitch::CheckTutorialGames() {
    if (G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_GamesPopup_4)) return;
    bool isOpen = _UIPopupMiniGame->playButton->object->IsActive();
    const Chapter* chapter = G::Chapter().CurrentChapter();
    bool isRead = chapter && chapter->Completed();  // whose levels come next
    if (!isOpen && isRead && G::Player().PlatinumKey() >= 1) ExplainPlatinumKey();
    if (!isOpen) return;
    // Otherwise their sequence would never end, and begin anew after every level.
    G::Tutorial().SkipTutorial(Tutorial_MainMenu_GamesPopup_1);
    G::Tutorial().SkipTutorial(Tutorial_MainMenu_GamesPopup_2);
    ExplainPlaying();
}

void UIPopupChapterMenuSwitch::ExplainPlatinumKey() {
    SceneObject* keys = _UIPopupMiniGame->platinumKeyAmountText->object->Parent();
    ::Show(Remark(Tutorial_MainMenu_GamesPopup_1, {keys}, {this, &Self::ExplainUnlockingGames}));
}

void UIPopupChapterMenuSwitch::ExplainUnlockingGames() {
    ::Show(Request(Tutorial_MainMenu_GamesPopup_2, _UIPopupMiniGame->unlockButton->object,
                   {this, &Self::UnlockGamesAsTaught}, {this, &Self::ExplainPlaying}));
}

void UIPopupChapterMenuSwitch::UnlockGamesAsTaught() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->Save().HOUnlocked) return;
    G::Tracking()->DoTrackOnce("funnel__12_c" + ToText(chapter->ID()) + "_gamemode_unlocked");
    _UIPopupMiniGame->OnClickUnlockButton();
}

void UIPopupChapterMenuSwitch::ExplainPlaying() {
    auto step =
        Invitation(Tutorial_MainMenu_GamesPopup_3, _UIPopupMiniGame->playButton, {this, &Self::ExplainPages});
    step->CallbackPressed = {this, [this] {
                                 G::Tutorial().SkipTutorial(Tutorial_MainMenu_GamesPopup_4);
                                 _UIPopupMiniGame->OnClickPlayButton();
                             }};
    ::Show(step);
}

void UIPopupChapterMenuSwitch::ExplainPages() {
    ::Show(Remark(Tutorial_MainMenu_GamesPopup_4, {StoryButton->object, GamesButton->object}));
}
