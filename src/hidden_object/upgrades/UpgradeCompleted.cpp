/*
 * Queues finished upgrades and shows them one at a time, each waiting for the player to collect
 * it. ShowTechUpgradeReady only fills the queue; a routine started on enabling polls it and opens
 * the window on the front entry. The button then takes that same entry off, levels the ability up
 * and refreshes the enclosing panel, so the front must not change while the window is open.
 */
#include "hidden_object/upgrades/UpgradeCompleted.h"

#include <algorithm>

#include "audio/SoundManager.h"
#include "backend/AssetBundleManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(UpgradeCompleted)

void UpgradeCompleted::Awake() {
    collectTechUpgrades->OnClick += {this, &UpgradeCompleted::ConfirmTechUpgradeCollect};
}

void UpgradeCompleted::OnEnable() {
    StartRoutine(ShowOneByOne());
}

// Whatever still waits then is reported again.
void UpgradeCompleted::OnDisable() {
    techItems.clear();
    content->SetActive(false);
}

void UpgradeCompleted::ShowTechUpgradeReady(Ability& ability) {
    if (std::find(techItems.begin(), techItems.end(), &ability) == techItems.end())
        techItems.push_back(&ability);
}

Routine UpgradeCompleted::ShowOneByOne() {
    // The wait stands in the loop header so that "continue" passes through it as well; in the body
    // it would be skipped and the loop would spin without yielding.
    for (;; co_await WaitReal(0.25_s)) {
        if (IsShowing() || G::Tutorial().isTutorialRunning()) continue;
        // Its row may have been quicker.
        std::erase_if(techItems,
                      [](const Ability* ability) { return !ability || !ability->IsToBeCollected(); });
        if (!techItems.empty()) Show(*techItems.front());
    }
}

void UpgradeCompleted::Show(const Ability& ability) {
    const CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    FetchPicture(commanderCollectTechUpgradesImage, commander ? commander->ImageName() : "");
    techIcon->ShowSprite(G::AssetBundle()->GetSprite(ability.iconName()));
    progressBarAbility->fillAmount = ability.GetNextAbilityProgressPercentage();
    TechUpgradeItem::ShowMarks(listAbilityLevelIndicator, ability, ability.level());
    techNameText->SetText(ability.name());
    aboutText->SetText(ability.description());
    techDescText->SetText(TechUpgradeItem::NextValueText(ability));
    content->SetActive(true);
}

void UpgradeCompleted::ConfirmTechUpgradeCollect() {
    // A second tap finds the window closed and stops here, before front() could be called on an
    // empty queue.
    if (!IsShowing()) return;
    content->SetActive(false);
    Ref<Ability> ability = techItems.front();
    techItems.pop_front();
    // The row may have collected the upgrade while the window was open; then the window just
    // closes, without a second level.
    if (!ability || !ability->IsToBeCollected()) return;
    G::Sound()->PlaySFX("SFX/chime");
    ability->LevelUp();
    object->GetComponentInParents<UIPanelTechUpgrade>()->RefreshUI();
}
