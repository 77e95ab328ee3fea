#include "hidden_object/upgrades/TechTab.h"

REGISTER_CLASS(TechTab)

void TechTab::Show(bool isAvailable, bool isSelected) {
    object->SetActive(isAvailable || isSelected);
    notSelectedButtonGO->SetActive(!isSelected);
    selectedButtonGO->SetActive(isSelected);
}

bool TechTab::IsAvailable() const {
    auto rule = notSelectedButtonGO->GetComponentInParents<AvailabilityRequirement>();
    return !rule || !rule->requirement || rule->requirement->MeetRequirement();
}
