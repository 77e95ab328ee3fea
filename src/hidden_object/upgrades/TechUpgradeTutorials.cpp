// What UIPanelTechUpgrade teaches: one upgrade of each kind, which is free and soon done.

#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "story/managers/ChapterManager.h"

using enum TutorialType;
using namespace TutorialStepNames;

struct TechUpgradeTutorial {
    int chapterId;            // 0: any
    TutorialType invitation;  // has led here
    TutorialType introduction, upgrade, completed;
    TechUpgradePanel tab;
    const char* abilityType;
};
static const TechUpgradeTutorial lessons[] = {
    {0, TutorialHO_4, Tutorial_TechUpgrade_Introduction, TutorialHO_5, TutorialHO_6,
     TechUpgradePanel::CONVEYOR_BELT, "conveyorBelt_capacity"},
    {1010102, Tutorial_HO_Result_DronesUpgrade, Tutorial_TechUpgrade_Drone_Introduction,
     Tutorial_TechUpgrade_Drone, Tutorial_TechUpgrade_Drone_Completed, TechUpgradePanel::DRONES,
     "drone_droneInUse"},
    {1010103, Tutorial_HO_Result_AbilitiesUpgrade, Tutorial_TechUpgrade_Commander_Introduction,
     Tutorial_TechUpgrade_Ability_ExtraTime, Tutorial_TechUpgrade_Ability_ExtraTime_Completed,
     TechUpgradePanel::COMMANDER, "commander_extraTime"},
};
constexpr double lessonSeconds = 3;

static bool IsDue(const TechUpgradeTutorial& lesson, int chapter) {
    return (!lesson.chapterId || lesson.chapterId == chapter) &&
           G::Tutorial().IsCompleted(lesson.invitation) &&
           G::Tutorial().CheckTutorialIsAvailable(lesson.introduction);
}

// Only one of them shows: others are refused while it runs.
void UIPanelTechUpgrade::CheckTutorial() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || !G::Tutorial().isTutorialEnabled() || G::Tutorial().isTutorialRunning()) return;
    if (isActive && isAnimating) return;  // it closes: the lesson would be over without its free upgrade
    for (const TechUpgradeTutorial& lesson : lessons) {
        if (!IsDue(lesson, chapter->ID())) continue;
        auto step = std::make_shared<TutorialData>(lesson.introduction);
        step->CallbackExecute = {this, [this, &lesson] { guiding = StartRoutine(GuideUpgrade(&lesson)); }};
        G::Popup()->ShowTutorialWithData(step);
    }
    for (const TechUpgradeTutorial& lesson : lessons)
        if (selectedAbility && selectedAbility->abilityType() == lesson.abilityType &&
            selectedAbility->level() == 1 && G::Tutorial().IsCompleted(lesson.upgrade))
            AwaitUpgrade(lesson);
}

Routine UIPanelTechUpgrade::CheckTutorialSoon() {
    co_await EndOfFrame();
    co_await WaitReal(0.1_s);
    // What has finished is collected first.
    while (!G::AbilityManager().GetAbilityUpgraded().empty()) co_await NextFrame();
    CheckTutorial();
}

static bool IsNew(const Ability& ability) {
    return ability.level() <= 1 && ability.timerUpgrading.State() == TimerState::None;
}

Routine UIPanelTechUpgrade::GuideUpgrade(const TechUpgradeTutorial* lesson) {
    if (!G::Tutorial().CheckTutorialIsAvailable(lesson->upgrade)) co_return;
    co_await WaitReal(0.1_s);
    OnClickPanelButton(lesson->tab);
    co_await WaitReal(0.1_s);
    TechUpgradeItem* item = FindItem(lesson->abilityType);
    if (!item) {
        CDebug::LogError("item to upgrade for ", lesson->abilityType, " is null");
        co_return;
    }
    Ref<Ability> ability = item->ability;
    if (IsNew(*ability)) {
        ability->isFree = true;
        ability->shortenedTime = lessonSeconds;
        item->Init(ability, false);
        item->OnClickThisTech();  // which may buy it at once
        co_await WaitReal(0.1_s);
        if (!ability) co_return;
    }
    if (!IsNew(*ability)) {
        G::Tutorial().SkipTutorial(lesson->upgrade);
        AwaitUpgrade(*lesson);
        co_return;
    }

    auto step =
        std::make_shared<TutorialData>(lesson->upgrade, Top, LayerCutout, confirmationUpgradeButton->object);
    step->IsCutoutOverlayVisible = false;
    step->ListArrow = {confirmationUpgradeButton->object};
    step->CallbackExecute = {this, &UIPanelTechUpgrade::OnClickConfirmationUpgradeButton};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPanelTechUpgrade::AwaitUpgrade(const TechUpgradeTutorial& lesson) {
    TechUpgradeItem* item = FindItem(lesson.abilityType);
    if (!item) return;
    const Timer& timer = item->ability->timerUpgrading;
    // Collected meanwhile, or one that the player has paid for: nobody should have to watch that.
    if (timer.State() == TimerState::None || timer.TimeRemaining().TotalSeconds() > lessonSeconds)
        return G::Tutorial().SkipTutorial(lesson.completed);
    auto step = std::make_shared<TutorialData>(lesson.completed);
    step->IsEnableCloseLayer = true;
    step->IsWaiting = timer.State() == TimerState::Started;
    G::Popup()->ShowTutorialWithData(step);
}

void UIPanelTechUpgrade::EndLessonOf(const Ability& ability) {
    const Tutorial* running = G::Tutorial().currentTutorial;
    auto isItsEnd = [&](const TechUpgradeTutorial& lesson) {
        return ability.abilityType() == lesson.abilityType && running->Name() == EnumName(lesson.completed);
    };
    if (running && std::ranges::any_of(lessons, isItsEnd))
        UIPopupTutorial::SetTutorialDataIsWaitingFinished();
}
