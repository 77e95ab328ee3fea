#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class ActiveItem;

// Leads to the travels in time, and counts down while the player travels.
class ButtonTimeTravel : public Component {
public:
    CLASS(ButtonTimeTravel, Component)
    FIELDS(buttonTimeTravel, iconTimeTravel, textButtonTimeTravel)
    OPTIONAL(iconTimeTravel)

    void ButtonPressedTimeTravel();
    void SetInteractable(bool value);
    void UpdateLocalization();  // the name in place of the time

    Ref<Button> buttonTimeTravel, iconTimeTravel;
    Ref<Text> textButtonTimeTravel;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine CountDown();
    void ShowTimeLeft();

    Ref<ActiveItem> timeTravel;  // null when the content has none
};
