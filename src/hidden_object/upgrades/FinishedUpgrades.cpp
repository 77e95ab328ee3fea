#include "hidden_object/upgrades/FinishedUpgrades.h"

#include <algorithm>

#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/PerGame.h"

// ---- From other screens

static UIPanelTechUpgrade* OpenScreen() {
    auto screen = G::Popup()->Popup<UIPanelTechUpgrade>();
    return screen && screen->object->IsActive() ? screen : nullptr;
}

// A commander may bring a chest, which lies on the screen.
static bool IsAllCollected() {
    return G::AbilityManager().GetAbilityUpgraded().empty() &&
           !G::Popup()->Queue().IsAskedFor("UIPopupChestRewards");
}

static Routine LeadTo(Ref<Ability> ability, Ref<Component> asking, bool isOpenedByPlayer) {
    // Other popups may come first.
    while (!OpenScreen()) {
        bool isWanted = asking && asking->object->IsActive();
        if (!isWanted || !ability || !ability->IsToBeCollected()) co_return;
        co_await NextFrame();
    }
    if (ability && ability->IsToBeCollected()) OpenScreen()->PrepareAbilityCompleted(*ability);
    if (isOpenedByPlayer) co_return;
    while (OpenScreen() && !IsAllCollected()) co_await NextFrame();
    co_await WaitReal(0.3_s);  // a lesson may have waited for this; it keeps the screen open
    if (OpenScreen()) OpenScreen()->OnClickClose();
}

void FinishedUpgrades::Show(Ability& ability, Component* asking) {
    static PerGame<RoutineHandle> way;
    if (way->IsRunning() || G::Tutorial().isTutorialRunning()) return;
    bool isOpenedByPlayer = G::Popup()->Queue().IsAskedFor("UIPanelTechUpgrade");
    if (!isOpenedByPlayer) G::Popup()->ShowTechUpgradePanel();
    *way = G::UI()->StartRoutine(LeadTo(&ability, asking, isOpenedByPlayer));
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
