/*
 * Switches a tab between its selected and its plain look, and tells by the requirement near the
 * plain button whether the tab is open.
 */
#include "hidden_object/upgrades/TechTab.h"

REGISTER_CLASS(TechTab)

static constexpr Color notSelectedTextColor{96 / 255.f, 245 / 255.f, 248 / 255.f, 1};
static constexpr Color selectedTextColor{1, 1, 1, 1};

AvailabilityRequirement* TechTab::Rule() const {
    return notSelectedButtonGO->GetComponentInParents<AvailabilityRequirement>();
}

void TechTab::Show(bool isSelected) {
    notSelectedButtonGO->SetActive(!isSelected);
    selectedButtonGO->SetActive(isSelected);
    // A closed tab keeps the label colour it has.
    if (IsAvailable()) label->color = isSelected ? selectedTextColor : notSelectedTextColor;
    if (AvailabilityRequirement* rule = Rule()) rule->SetAvailability(0);  // one that is hidden does not look
}

bool TechTab::IsAvailable() const {
    AvailabilityRequirement* rule = Rule();
    // A missing component or an empty requirement counts as open.
    return !rule || !rule->requirement || rule->requirement->MeetRequirement();
}
