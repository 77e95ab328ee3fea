// The tutorials of UIPanelTechUpgrade: one upgrade of each kind, which is free and soon done.

#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "story/managers/ChapterManager.h"

using enum TutorialType;
using namespace TutorialStepNames;

// A guided upgrade in three steps. CheckTutorial starts `introduction` once `invitation` is
// completed, GuideUpgrade leads on to `upgrade`, and AwaitUpgrade shows `completed`. `tab` and
// `abilityType` say where the row to be upgraded is found.
struct TechUpgradeTutorial {
    int chapterId;            // 0: any
    TutorialType invitation;  // has led here
    TutorialType introduction, upgrade, completed;
    TechUpgradePanel tab;
    const char* abilityType;
};
// Callbacks and the routine keep pointers to these entries beyond the call that made them, so the
// table has to stay static.
static const TechUpgradeTutorial tutorials[] = {
    {0, TutorialHO_4, Tutorial_TechUpgrade_Introduction, TutorialHO_5, TutorialHO_6,
     TechUpgradePanel::CONVEYOR_BELT, "conveyorBelt_capacity"},
    {1010102, Tutorial_HO_Result_DronesUpgrade, Tutorial_TechUpgrade_Drone_Introduction,
     Tutorial_TechUpgrade_Drone, Tutorial_TechUpgrade_Drone_Completed, TechUpgradePanel::DRONES,
     "drone_droneInUse"},
    {1010103, Tutorial_HO_Result_AbilitiesUpgrade, Tutorial_TechUpgrade_Commander_Introduction,
     Tutorial_TechUpgrade_Ability_ExtraTime, Tutorial_TechUpgrade_Ability_ExtraTime_Completed,
     TechUpgradePanel::COMMANDER, "commander_extraTime"},
};
// Serves twice: as the shortened time of the free upgrade, and in AwaitUpgrade as the longest time
// worth waiting for.
constexpr double tutorialSeconds = 3;

static bool IsDue(const TechUpgradeTutorial& tutorial, int chapter) {
    // The drone entry, for example, is due only in chapter 1010102, while the one with chapter 0
    // passes this test in each chapter.
    return (!tutorial.chapterId || tutorial.chapterId == chapter) &&
           G::Tutorial().IsCompleted(tutorial.invitation) &&
           G::Tutorial().CheckTutorialIsAvailable(tutorial.introduction);
}

// Only one of them shows: others are refused while it runs.
void UIPanelTechUpgrade::CheckTutorial() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || !G::Tutorial().isTutorialEnabled() || G::Tutorial().isTutorialRunning()) return;
    if (IsClosing()) return;  // the tutorial would be over without its free upgrade
    for (const TechUpgradeTutorial& tutorial : tutorials) {
        if (!IsDue(tutorial, chapter->ID())) continue;
        auto step = std::make_shared<TutorialData>(tutorial.introduction);
        // Keeping the routine in `guiding` matters, as OnClickClose refuses to close the screen
        // while it is set.
        step->CallbackExecute = {this,
                                 [this, &tutorial] { guiding = StartRoutine(GuideUpgrade(&tutorial)); }};
        G::Popup()->ShowTutorialWithData(step);
    }
    // Takes up the last step where the upgrade step was completed before, but the selected ability
    // is still at level 1.
    for (const TechUpgradeTutorial& tutorial : tutorials)
        if (selectedAbility && selectedAbility->abilityType() == tutorial.abilityType &&
            selectedAbility->level() == 1 && G::Tutorial().IsCompleted(tutorial.upgrade))
            AwaitUpgrade(tutorial);
}

Routine UIPanelTechUpgrade::CheckTutorialSoon() {
    co_await EndOfFrame();
    co_await WaitReal(0.1_s);
    // What has finished is collected first.
    while (!G::AbilityManager().GetAbilityUpgraded().empty()) co_await NextFrame();
    // The conditions are tested only after the waits, because collecting takes as long as the
    // player likes and much can change meanwhile.
    CheckTutorial();
}

static bool IsNew(const Ability& ability) {
    // An ability at level 1 whose upgrade runs or waits to be collected is no longer new.
    return ability.level() <= 1 && ability.timerUpgrading.State() == TimerState::None;
}

Routine UIPanelTechUpgrade::GuideUpgrade(const TechUpgradeTutorial* tutorial) {
    if (!G::Tutorial().CheckTutorialIsAvailable(tutorial->upgrade)) co_return;
    co_await WaitReal(0.1_s);
    // The tab has to be open before the search, since FindItem looks only at rows that are
    // showing.
    OnClickPanelButton(tutorial->tab);
    co_await WaitReal(0.1_s);
    TechUpgradeItem* item = FindItem(tutorial->abilityType);
    if (!item) {
        CDebug::LogError("item to upgrade for ", tutorial->abilityType, " is null");
        co_return;
    }
    Ref<Ability> ability = item->ability;
    if (IsNew(*ability)) {
        // Price and time must be set before the press below, which may already buy the upgrade.
        // Init then draws the row with both.
        ability->isFree = true;
        ability->shortenedTime = tutorialSeconds;
        item->Init(ability, false);
        item->OnClickThisTech();  // which may buy it immediately
        co_await WaitReal(0.1_s);
        // The ability may have gone during the wait.
        if (!ability) co_return;
    }
    // True when the press has bought it, or when the player had upgraded it earlier. There is
    // nothing left to confirm, so this step is skipped and the last one follows.
    if (!IsNew(*ability)) {
        G::Tutorial().SkipTutorial(tutorial->upgrade);
        AwaitUpgrade(*tutorial);
        co_return;
    }

    auto step = std::make_shared<TutorialData>(tutorial->upgrade, Top, LayerCutout,
                                               confirmationUpgradeButton->object);
    step->IsCutoutOverlayVisible = false;
    step->ListArrow = {{confirmationUpgradeButton->object, {130, 0, 0}}};  // beside what it costs in time
    // The step runs the same handler as the confirmation button, so the guided purchase takes the
    // usual way.
    step->CallbackExecute = {this, &UIPanelTechUpgrade::OnClickConfirmationUpgradeButton};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPanelTechUpgrade::AwaitUpgrade(const TechUpgradeTutorial& tutorial) {
    TechUpgradeItem* item = FindItem(tutorial.abilityType);
    if (!item) return;
    const Timer& timer = item->ability->timerUpgrading;
    // Collected meanwhile, or one that the player has paid for: nobody should have to watch that.
    if (timer.State() == TimerState::None || timer.TimeRemaining().TotalSeconds() > tutorialSeconds)
        return G::Tutorial().SkipTutorial(tutorial.completed);
    auto step = std::make_shared<TutorialData>(tutorial.completed);
    step->IsEnableCloseLayer = true;
    // A running upgrade holds the step until EndTutorialOf releases it; one that is finished
    // already needs no waiting.
    step->IsWaiting = timer.State() == TimerState::Started;
    G::Popup()->ShowTutorialWithData(step);
}

void UIPanelTechUpgrade::EndTutorialOf(const Ability& ability) {
    const Tutorial* running = G::Tutorial().currentTutorial;
    auto isItsEnd = [&](const TechUpgradeTutorial& tutorial) {
        // Type and running step must belong to the same entry, or another ability that finishes
        // meanwhile would end the wait.
        return ability.abilityType() == tutorial.abilityType &&
               running->Name() == EnumName(tutorial.completed);
    };
    if (running && std::ranges::any_of(tutorials, isItsEnd))
        UIPopupTutorial::SetTutorialDataIsWaitingFinished();
}
