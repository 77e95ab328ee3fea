#include "hidden_object/upgrades/FinishedUpgrades.h"

#include <algorithm>

#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "platform/base/PerGame.h"
#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/tutorial/TutorialManager.h"

// ---- From other screens

static UIPanelTechUpgrade* OpenScreen() {
    auto screen = G::Popup()->Popup<UIPanelTechUpgrade>();
    return screen && screen->object->IsActive() ? screen : nullptr;
}

static Routine LeadTo(Ref<Ability> ability, Ref<Component> asking) {
    // Other popups may come first.
    while (!OpenScreen()) {
        bool isWanted = asking && asking->object->IsActive();
        if (!isWanted || !ability || !ability->IsToBeCollected()) co_return;
        co_await NextFrame();
    }
    if (ability && ability->IsToBeCollected()) OpenScreen()->PrepareAbilityCompleted(*ability);
}

void FinishedUpgrades::Show(Ability& ability, Component* asking) {
    static PerGame<RoutineHandle> way;
    if (way->IsRunning() || G::Tutorial().isTutorialRunning()) return;
    if (!G::Popup()->Queue().IsAskedFor("UIPanelTechUpgrade")) G::Popup()->ShowTechUpgradePanel();
    *way = G::UI()->StartRoutine(LeadTo(&ability, asking));
}

// ---- On the tech-upgrade screen

// Reported twice a second until it is collected.
void UIPanelTechUpgrade::AbilityUpgradeFinished(Ability& ability) {
    PrepareAbilityCompleted(ability);
    EndLessonOf(ability);
}

static TechUpgradePanel TabOf(const Ability& ability) {
    const std::string& type = ability.abilityType();
    if (type.starts_with("commander")) return TechUpgradePanel::COMMANDER;
    if (type.starts_with("drone")) return TechUpgradePanel::DRONES;
    if (type.starts_with("warehouse")) return TechUpgradePanel::WAREHOUSE;
    return TechUpgradePanel::CONVEYOR_BELT;
}

void UIPanelTechUpgrade::PrepareAbilityCompleted(Ability& ability) {
    TechUpgradePanel tab = TabOf(ability);
    if (std::ranges::find(techsToCheck, tab) == techsToCheck.end()) techsToCheck.push_back(tab);
    if (!walk) walk = StartRoutine(WalkTabs());
}

static bool HasFinished(TechUpgradePanel tab) {
    return std::ranges::any_of(G::AbilityManager().GetAbilityUpgraded(),
                               [tab](const Ability* ability) { return TabOf(*ability) == tab; });
}

// One tab after the other: its rows tell of what has finished, and the player collects it before the next.
Routine UIPanelTechUpgrade::WalkTabs() {
    while (!techsToCheck.empty()) {
        while (popup_UpgradeCompleted->IsShowing() || G::Tutorial().isTutorialRunning()) co_await NextFrame();
        TechUpgradePanel tab = techsToCheck.front();
        techsToCheck.erase(techsToCheck.begin());
        if (tab == currentPanel || !HasFinished(tab)) continue;
        OnClickPanelButton(tab);
        co_await Wait(0.3_s);
    }
}
