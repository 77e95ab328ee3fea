/*
 * Leads the player through the chapter menu in short chains of tutorial steps. Each step names the
 * method that shows the following one, mostly as its exit callback, so the order lies in these
 * links and not in a list. The first chain runs from ExplainKey through unlocking and the games
 * button into the games page, where it ends with ExplainPages; CheckTutorialGames enters it
 * halfway. The second begins with a key won from a chest and points out where to go on and where
 * to find more keys.
 */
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
std::shared_ptr<TutorialData> RemarkStep(TutorialType type, std::vector<StructArrow> shown,
                                         Action next = {}) {
    // The other two builders start from this step and change it, so a new default here reaches
    // them too.
    auto step = std::make_shared<TutorialData>(type, TutorialDialoguePosition::Middle,
                                               TutorialBackgroundLayerType::None);
    step->IsAutoDialoguePosition = false;
    step->IsEnableCloseLayer = true;
    step->ListArrow = std::move(shown);
    step->CallbackExit = std::move(next);
    return step;
}

// Waits until the player presses `button`.
std::shared_ptr<TutorialData> PressStep(TutorialType type, SceneObject* button, Action action,
                                        Action next = {}) {
    auto step = RemarkStep(type, {button}, std::move(next));
    step->BackgroundLayerType = TutorialBackgroundLayerType::LayerHighlight;
    // Without the close layer a tap elsewhere does not end the step, so the player has to press
    // the button.
    step->IsEnableCloseLayer = false;
    step->SetHighLightTarget(button);
    step->CallbackExecute = std::move(action);
    return step;
}

// A word about something that is lit meanwhile.
std::shared_ptr<TutorialData> HighlightStep(TutorialType type, SceneObject* lit, Action next = {}) {
    auto step = RemarkStep(type, {}, std::move(next));
    step->BackgroundLayerType = TutorialBackgroundLayerType::LayerHighlight;
    step->AddHighLightObject(lit);
    return step;
}

// Called as ::Show from the methods below, so that the name is not looked up among the members of
// the class.
void Show(const std::shared_ptr<TutorialData>& step) {
    G::Popup()->ShowTutorialWithData(step);
}

}  // namespace

// ---- What keys are for

void UIPopupChapterMenuSwitch::CheckTutorialStory() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    // As long as the third step is not completed, the chain is entered at its first step again.
    if (chapter->ID() == ChapterManager::ChapterOneID &&
        !G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_StoryPopup_3))
        ExplainKey();
    // The chest steps below concern the way through a chapter still in progress, so a completed
    // one needs none of them.
    if (chapter->Completed()) return;
    if (G::Tutorial().IsCompleted(Tutorial_ChestReward_Collect_Key)) ShowWonKey();
    if (G::Tutorial().IsCompleted(Tutorial_ChestReward_Show_Key)) ExplainWayOn();
}

void UIPopupChapterMenuSwitch::ExplainKey() {
    // The parent is used so that the arrow points at the whole key display and not just at its
    // number.
    SceneObject* keys = _UIPopupStory->keyAmountText->object->Parent();
    ::Show(RemarkStep(Tutorial_MainMenu_StoryPopup_1, {keys}, {this, &Self::ExplainUnlocking}));
}

void UIPopupChapterMenuSwitch::ExplainUnlocking() {
    ::Show(PressStep(Tutorial_MainMenu_StoryPopup_2, _UIPopupStory->unlockButton->object,
                     {this, &Self::UnlockInTutorial}, {this, &Self::ExplainGames}));
}

void UIPopupChapterMenuSwitch::UnlockInTutorial() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // The chapter is looked up again because it may have changed since the step was shown. If it
    // is open already, the press must not unlock it a second time.
    if (!chapter || chapter->Unlocked()) return;
    // The ID becomes part of the event's name: chapter 1 gives "funnel__10_c1_chapter_unlocked".
    G::Tracking()->DoTrackOnce("funnel__10_c" + ToString(chapter->ID()) + "_chapter_unlocked");
    _UIPopupStory->OnClickUnlockButton();
}

void UIPopupChapterMenuSwitch::ExplainGames() {
    // The press is passed on to the games button by hand, after it was tracked. A missing chapter
    // skips only the tracking, so the page opens anyway.
    Action open(this, [this] {
        if (const Chapter* chapter = G::Chapter().CurrentChapter())
            G::Tracking()->DoTrackOnce("funnel__11_c_" + ToString(chapter->ID()) + "_games_clicked");
        GamesButton->OnClick();
    });
    ::Show(PressStep(Tutorial_MainMenu_StoryPopup_3, GamesButton->object, open,
                     {this, &Self::ExplainPlatinumKey}));
}

// ---- A key that a chest has brought

void UIPopupChapterMenuSwitch::ShowWonKey() {
    SceneObject* keys = _UIPopupStory->keyAmountText->object->Parent();
    auto step = HighlightStep(Tutorial_ChestReward_Show_Key, keys, {this, &Self::ExplainWayOn});
    step->ListArrow = {keys};
    ::Show(step);
}

void UIPopupChapterMenuSwitch::ExplainWayOn() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Points at the button that takes the player further: play if the chapter is open, otherwise
    // unlock, also when there is no chapter.
    Button* button = chapter && chapter->Unlocked() ? _UIPopupStory->playButton : _UIPopupStory->unlockButton;
    auto step = HighlightStep(Tutorial_Complete_PreviousChapter_1, button->object);
    // The next step hangs on the execute callback here, not on the exit one as in the other
    // chains.
    step->CallbackExecute = {this, &Self::ExplainWayToKeys};
    ::Show(step);
}

void UIPopupChapterMenuSwitch::ExplainWayToKeys() {
    ::Show(HighlightStep(Tutorial_Complete_PreviousChapter_2, GamesButton->object));
}

// ---- The games

void UIPopupChapterMenuSwitch::CheckTutorialGames() {
    // Once the last step of the games page is completed, the chain does not start again from here.
    if (!G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_GamesPopup_4)) ExplainPlatinumKey();
}

void UIPopupChapterMenuSwitch::ExplainPlatinumKey() {
    SceneObject* keys = _UIPopupMiniGame->platinumKeyAmountText->object->Parent();
    ::Show(RemarkStep(Tutorial_MainMenu_GamesPopup_1, {keys}, {this, &Self::ExplainUnlockingGames}));
}

void UIPopupChapterMenuSwitch::ExplainUnlockingGames() {
    SceneObject* play = _UIPopupMiniGame->playButton->object;
    SceneObject* unlock = _UIPopupMiniGame->unlockButton->object;
    if (play->IsActive()) {  // they are open: another key would be lost
        G::Tutorial().SkipTutorial(Tutorial_MainMenu_GamesPopup_2);
        // Goes on directly, because the skipped step would have been the one to call
        // ExplainPlaying.
        return ExplainPlaying();
    }
    auto step = PressStep(Tutorial_MainMenu_GamesPopup_2, unlock, {this, &Self::UnlockGamesInTutorial},
                          {this, &Self::ExplainPlaying});
    step->ListArrow = {play};
    ::Show(step);
}

void UIPopupChapterMenuSwitch::UnlockGamesInTutorial() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Repeats the test of ExplainUnlockingGames against the save, since the games may have been
    // opened while the step was waiting.
    if (!chapter || chapter->Save().HOUnlocked) return;
    G::Tracking()->DoTrackOnce("funnel__12_c" + ToString(chapter->ID()) + "_gamemode_unlocked");
    _UIPopupMiniGame->OnClickUnlockButton();
}

void UIPopupChapterMenuSwitch::ExplainPlaying() {
    SceneObject* play = _UIPopupMiniGame->playButton->object;
    if (!play->IsActive()) return;  // without a key the player is in the shop
    auto step = PressStep(Tutorial_MainMenu_GamesPopup_3, play, {}, {this, &Self::ExplainPages});
    // Undoes what PressStep has set: the player may close this step without starting a game, and
    // ExplainPages still follows through the exit callback.
    step->IsEnableCloseLayer = true;
    ::Show(step);
}

void UIPopupChapterMenuSwitch::ExplainPages() {
    ::Show(RemarkStep(Tutorial_MainMenu_GamesPopup_4, {StoryButton->object, GamesButton->object}));
}
