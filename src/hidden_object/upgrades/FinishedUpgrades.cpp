// How the tech-upgrade screen leads to what has finished.

#include <algorithm>

#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"

// ---- From other screens

// Reported twice a second; once it is open, it hears of the upgrade itself.
void UIPanelTechUpgrade::ShowFinished() {
    if (G::Tutorial().isTutorialRunning() || G::Popup()->Queue().IsAskedFor("UIPanelTechUpgrade")) return;
    G::Popup()->ShowTechUpgradePanel();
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
