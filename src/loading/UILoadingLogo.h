#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Image.h"

// A spinner that turns in steps, like the hand of a clock.
class UILoadingLogo : public Component {
public:
    CLASS(UILoadingLogo, Component)
    FIELDS(imageLoadProcess)

    Ref<Image> imageLoadProcess;

protected:
    void OnEnable() override { turning = StartRoutine(Turn()); }
    void OnDisable() override { turning.Stop(); }

private:
    Routine Turn();
    RoutineHandle turning;
};
