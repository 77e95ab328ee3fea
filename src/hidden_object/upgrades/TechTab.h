#pragma once

#include "economy/rewards/AvailabilityRequirement.h"
#include "platform/ui/Button.h"

// A tab of the tech-upgrade screen.
class TechTab : public Component {
public:
    CLASS(TechTab, Component)
    FIELDS(button, notSelectedButtonGO, selectedButtonGO)

    void Show(bool isSelected);
    bool IsAvailable() const;  // by the AvailabilityRequirement on or above `notSelectedButtonGO`, if any

    Ref<Button> button;
    Ref<SceneObject> notSelectedButtonGO, selectedButtonGO;

private:
    AvailabilityRequirement* Rule() const;
};
