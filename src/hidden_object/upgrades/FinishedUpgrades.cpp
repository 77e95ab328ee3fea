// How the tech-upgrade screen leads to what has finished.

#include <algorithm>

#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/text/Utf8.h"

// ---- From other screens

// Reported twice a second; once it is open, it handles the event itself. Pages of the home scene are awake
// already while a level goes, though a side story may begin next.
void UIPanelTechUpgrade::ShowFinished() {
    const UIManager& ui = *G::UI();
    if (ui.currentStateMenu != StateMenu::home || ui.targetStateMenu != StateMenu::home) return;
    if (G::Tutorial().isTutorialRunning() || G::Popup()->Queue().IsRequested("UIPanelTechUpgrade")) return;
    G::Popup()->ShowTechUpgradePanel();
}

// ---- On the tech-upgrade screen

// Reported twice a second until it is collected.
void UIPanelTechUpgrade::AbilityUpgradeFinished(Ability& ability) {
    PrepareAbilityCompleted(ability);
    EndTutorialOf(ability);
}

void UIPanelTechUpgrade::PrepareAbilityCompleted(Ability& ability) {
    using enum TechUpgradePanel;
    constexpr std::pair<const char*, TechUpgradePanel> kinds[] = {
        {"conveyor", CONVEYOR_BELT}, {"warehouse", WAREHOUSE}, {"drone", DRONES}, {"commander", COMMANDER}};
    std::string text = Utf8::ToLower(ability.name() + "\n" + ability.abilityType());
    for (auto [kind, tab] : kinds)
        if (text.find(kind) != std::string::npos && std::ranges::count(techsToCheck, tab) == 0)
            techsToCheck.push_back(tab);
    if (!walk) walk = StartRoutine(WalkTabs());
}

// One tab after the other: its rows tell of what has finished, and the player collects it before the next.
Routine UIPanelTechUpgrade::WalkTabs() {
    while (!techsToCheck.empty()) {
        while (G::Tutorial().isTutorialRunning()) co_await NextFrame();  // it may point at the open tab
        TechUpgradePanel tab = techsToCheck.front();
        techsToCheck.erase(techsToCheck.begin());
        OnClickPanelButton(tab);
        co_await Wait(0.3_s);
        if (!popup_UpgradeCompleted->IsShowing()) continue;
        while (popup_UpgradeCompleted->IsShowing()) co_await NextFrame();
        co_await Wait(0.3_s);
    }
}
