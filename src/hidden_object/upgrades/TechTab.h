#pragma once

#include "economy/rewards/AvailabilityRequirement.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// A tab of the tech-upgrade screen.
class TechTab : public Component {
public:
    CLASS(TechTab, Component)
    FIELDS(button, notSelectedButtonGO, selectedButtonGO, label)

    void Show(bool isSelected);
    bool IsAvailable() const;  // by the AvailabilityRequirement on or above `notSelectedButtonGO`, if any

    Ref<Button> button;
    Ref<SceneObject> notSelectedButtonGO, selectedButtonGO;
    Ref<Text> label;

private:
    AvailabilityRequirement* Rule() const;
};
