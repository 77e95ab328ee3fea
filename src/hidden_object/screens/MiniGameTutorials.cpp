/*
 * Decides which tutorial the level popup shows and runs it as a chain of steps. CheckTutorial
 * looks at the lives, then at the objectives, then at the boosters. Each step is a TutorialData
 * whose callbacks do what the step teaches and, where more follows, start the next one. The
 * booster part takes its steps from a table, so one pair of methods serves all the types listed
 * there.
 */
#include <algorithm>

#include "accounts/TrackingManager.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/screens/UIPopupMiniGame.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

using enum TutorialType;
using namespace TutorialStepNames;

void UIPopupMiniGame::CheckTutorial() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!row || !chapter) return;
    if (!G::BoosterManager().HasBooster(BoosterType::lifes)) {
        auto step = std::make_shared<TutorialData>(Tutorial_HOPopup_No_Lives, Middle, LayerHighlight,
                                                   vivuzivShopButton->object);
        step->IsAutoDialoguePosition = false;
        step->CallbackExecute = {this, &UIPopupMiniGame::OnClickVivuzivShopButton};
        G::Popup()->ShowTutorialWithData(step);
    }
    // Level 5 is the first that qualifies. The last step of the chain is the one tested, so a
    // chain that was broken off starts again from its first step.
    if (G::Data().UserData->GetLatestLevel(chapter->ID())->Level >= 5 &&
        G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_GamesPopup_4) &&
        !G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_HOPopup_Objective_1_3))
        ExplainObjectives();
    CheckTutorialBooster();
}

// ---- What the level asks for

void UIPopupMiniGame::ExplainObjectives() {
    auto step = std::make_shared<TutorialData>(Tutorial_HOPopup_Objective_1_1, Bottom, NoLayer);
    step->ListArrow = {showDetailsButton->object};
    // Leaving this step is enough to go on; the next one has the button as its target.
    step->CallbackExit = {this, &UIPopupMiniGame::ExplainDetails};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPopupMiniGame::ExplainDetails() {
    auto step = std::make_shared<TutorialData>(Tutorial_HOPopup_Objective_1_2, Bottom, LayerHighlight,
                                               showDetailsButton->object);
    step->IsAutoDialoguePosition = false;
    // Opens the details when the step is carried out; the exit callback below then leads to the
    // step that explains them.
    step->CallbackExecute = {this, [this] {
                                 G::Tracking()->DoTrackOnce("funnel__13_objective_button");
                                 OnClickShowDetails();
                             }};
    step->CallbackExit = {this, &UIPopupMiniGame::ExplainMeetingAll};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPopupMiniGame::ExplainMeetingAll() {
    // Completing this step is what keeps CheckTutorial from starting the chain again. It also
    // closes the details that the step before has opened.
    auto step = std::make_shared<TutorialData>(Tutorial_HOPopup_Objective_1_3, Bottom, NoLayer);
    step->IsAutoDialoguePosition = false;
    step->CallbackExecute = {ChallengeConditionCollectionDetails.Get(),
                             &UIPanelChallengeConditionCollection::CloseCollection};
    G::Popup()->ShowTutorialWithData(step);
}

// ---- What can be taken along

namespace {

// For one booster: the step that points at its slot, and the one after it that points at the play
// button.
struct SlotTutorial {
    BoosterType type;
    TutorialType choose, play;
};
const SlotTutorial slotTutorials[] = {
    {BoosterType::hintSuperGoggle, Tutorial_HOPopup_Boost_SuperGoggle, Tutorial_HOPopup_Boost_SuperGoggle_1},
    {BoosterType::objectProcessingSpeedUp, Tutorial_HOPopup_Boost_ProcessingSpeed,
     Tutorial_HOPopup_Boost_ProcessingSpeed_1},
    {BoosterType::doubleCash, Tutorial_HOPopup_Boost_DoubleCash, Tutorial_HOPopup_Boost_DoubleCash_1},
};

}  // namespace

void UIPopupMiniGame::CheckTutorialBooster() {
    for (BoosterSlot* slot : slots) CheckTutorialBooster(*slot, true);
}

// With onlyUnseen, a tutorial that was displayed but not completed is left out; without it, that
// tutorial may come again. A completed one is skipped in both cases.
void UIPopupMiniGame::CheckTutorialBooster(BoosterSlot& slot, bool onlyUnseen) {
    auto tutorial = std::ranges::find(slotTutorials, slot.type, &SlotTutorial::type);
    // Types that are not in the table have no tutorial, and a slot that cannot be pressed could
    // not be explained.
    if (tutorial == std::end(slotTutorials) || !slot.slotButton->interactable) return;
    // The second step points at the play button, so that has to be on screen.
    if (!row || !playButton->object->IsActive()) return;
    // Looping levels get no booster tutorial until the chapter's loops are unlocked.
    if (row->IsLooping && !G::Chapter().CurrentChapter()->HOLoopsUnlocked()) return;
    const Tutorial* choosing = G::Tutorial().GetTutorial(tutorial->choose);
    if (!choosing || choosing->Completed() || (onlyUnseen && choosing->isDisplayed())) return;
    ExplainBooster(&slot, tutorial->choose, tutorial->play);
}

void UIPopupMiniGame::ExplainBooster(Ref<BoosterSlot> slot, TutorialType type, TutorialType next) {
    // If the first step is not available, the chain goes straight to the second, with the slot
    // left as it is.
    if (!G::Tutorial().CheckTutorialIsAvailable(type)) return ExplainPlaying(slot, next);
    auto step = std::make_shared<TutorialData>(type, Top, LayerHighlight, slot->slotButton->object);
    step->IsShowCheckbox_ShowThisAgain = true;
    step->IsEnableCloseLayer = true;
    // Holds the slot by value, as the callback runs after this method has returned. A slot that is
    // armed already is not pressed a second time.
    step->CallbackPressed = {this, [this, slot, next] {
                                 if (!slot->IsArmed()) slot->Press();
                                 ExplainPlaying(slot, next);
                             }};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPopupMiniGame::ExplainPlaying(Ref<BoosterSlot> slot, TutorialType type) {
    if (!G::Tutorial().CheckTutorialIsAvailable(type)) return;
    auto step = std::make_shared<TutorialData>(type, Top, LayerHighlight, playButton->object);
    step->AddHighLightObject(slot->slotButton->object);
    // The slot is lit up beside the play button but cannot be pressed during this step. It is
    // enabled again before the level is started.
    step->CallbackStart = {this, [slot] { slot->slotButton->interactable = false; }};
    step->CallbackExecute = {this, [this, slot] {
                                 slot->slotButton->interactable = true;
                                 OnClickPlayButton();
                             }};
    G::Popup()->ShowTutorialWithData(step);
}
