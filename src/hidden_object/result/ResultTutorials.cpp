// The tutorials of UIPanelHOResult.

#include "economy/rewards/UIPanelGlobalRewards.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "story/managers/ChapterManager.h"

using enum TutorialType;
using namespace TutorialStepNames;

// The first time, a word about the button comes before what it does.
void UIPanelHOResult::PressAfterTutorial(TutorialType type, Button& button, Action action) {
    // The action is not called here. It travels with the step as CallbackExit and so follows the
    // tutorial.
    if (blockInteractions) return;
    auto step = std::make_shared<TutorialData>(type, Middle, LayerHighlight, button.object);
    step->IsShowCheckbox_ShowThisAgain = true;
    step->IsEnableCloseLayer = true;
    step->CallbackExit = std::move(action);
    G::Popup()->ShowTutorialWithData(step);
}

// They would lie over a gift that came with the level's win, and nobody could take it.
Routine UIPanelHOResult::BeginTutorials() {
    while (G::Popup()->floatingMainMenu->panelGlobalReward->object->IsActive()) co_await NextFrame();
    // If a gift held this up until the sequence was over, the release in DisplayAnimations came
    // too early for these tutorials, so it is repeated here.
    CheckTutorial();
    if (!blockInteractions) UIPopupTutorial::SetTutorialDataIsWaitingFinished();
}

// Each waits until the sequence has ended. Others are refused while one runs.
void UIPanelHOResult::CheckTutorial() {
    // The order is a ranking: the first tutorial that starts keeps the later ones out.
    ShowTutorialNextLevel();
    for (TutorialType type :
         {TutorialHO_4, Tutorial_HO_Result_DronesUpgrade, Tutorial_HO_Result_AbilitiesUpgrade})
        if (IsUpgradeNew(type) && G::Tutorial().CheckTutorialIsAvailable(type)) ShowTutorialUpgrade(type);
}

void UIPanelHOResult::ShowTutorialNextLevel() {
    // SetChallenge hides the button when no next level is open, and then there is nothing to point
    // at.
    if (!continueButton->object->IsActive() ||
        !G::Tutorial().CheckTutorialIsAvailable(Tutorial_HOResult_NextLevel))
        return;
    auto step = std::make_shared<TutorialData>(Tutorial_HOResult_NextLevel, Middle, LayerHighlight,
                                               continueButton->object);
    step->IsAutoDialoguePosition = false;
    step->IsEnableCloseLayer = true;
    step->IsWaiting = true;
    step->ListArrow = {continueButton->object};
    // Pressing has the same effect as the button itself, including the refusal while
    // blockInteractions is set.
    step->CallbackPressed = {this, &UIPanelHOResult::OnClickContinue};
    G::Popup()->ShowTutorialWithData(step);
}

static bool IsFirstLevel(const AbstractCharacter* character, const char* ability) {
    // No selected character, or one without this ability, counts as not new.
    auto level = character ? character->GetAbilityLevel(ability) : nullptr;
    return level && level->Level == 1;
}

// Each chapter has something else that can be upgraded for the first time.
bool UIPanelHOResult::IsUpgradeNew(TutorialType type) const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Without a chapter the id is 0, which rules out the drone and the commander but not the
    // conveyor belt, whose test does not look at the chapter.
    int chapterId = chapter ? chapter->ID() : 0;
    if (type == TutorialHO_4) {
        const Ability* capacity = G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity");
        // From the second level on, as long as the capacity was never raised above level 1.
        return _dbLevelMenuChallenge->Level > 1 && capacity && capacity->level() == 1;
    }
    if (type == Tutorial_HO_Result_DronesUpgrade)
        return chapterId == 1010102 && IsFirstLevel(G::DroneManager().GetSelectedDrone(), "drone_droneInUse");
    // Takes whatever type is left, so a type added to the list in CheckTutorial needs its own
    // branch above.
    return chapterId == 1010103 &&
           IsFirstLevel(G::CommanderManager().GetSelectedCommander(), "commander_extraTime");
}

void UIPanelHOResult::ShowTutorialUpgrade(TutorialType type) {
    auto step = std::make_shared<TutorialData>(type, Top, LayerCutout, techUpgradeButton->object);
    step->IsWaiting = true;
    // Opens the panel over the result, whereas OnClickTechUpgradeMenu leaves the level first.
    step->CallbackExecute = [] { G::Popup()->ShowTechUpgradePanel(); };
    G::Popup()->ShowTutorialWithData(step);
}
