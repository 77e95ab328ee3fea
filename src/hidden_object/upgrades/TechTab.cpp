#include "hidden_object/upgrades/TechTab.h"

REGISTER_CLASS(TechTab)

static constexpr Color plum{43 / 255.f, 27 / 255.f, 61 / 255.f, 1};

void TechTab::ShowSelected(bool isSelected) {
    notSelectedButtonGO->SetActive(!isSelected);
    selectedButtonGO->SetActive(isSelected);
    lock->SetActive(!IsAvailable());
    label->color = plum;  // to be read on grey as well
}

bool TechTab::IsAvailable() const {
    auto rule = notSelectedButtonGO->GetComponentInParents<AvailabilityRequirement>();
    return !rule || !rule->requirement || rule->requirement->MeetRequirement();
}
