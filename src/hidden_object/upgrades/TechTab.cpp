#include "hidden_object/upgrades/TechTab.h"

REGISTER_CLASS(TechTab)

AvailabilityRequirement* TechTab::Rule() const {
    return notSelectedButtonGO->GetComponentInParents<AvailabilityRequirement>();
}

void TechTab::Show(bool isSelected) {
    notSelectedButtonGO->SetActive(!isSelected);
    selectedButtonGO->SetActive(isSelected);
    if (AvailabilityRequirement* rule = Rule()) rule->SetAvailability(0);  // one that is hidden does not look
}

bool TechTab::IsAvailable() const {
    AvailabilityRequirement* rule = Rule();
    return !rule || !rule->requirement || rule->requirement->MeetRequirement();
}
