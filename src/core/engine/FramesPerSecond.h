#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Text.h"

// Shows the frame rate to developers: that of one frame in each second.
class FramesPerSecond : public Component {
public:
    CLASS(FramesPerSecond, Component)
    FIELDS(fpsText)

protected:
    void OnEnable() override;
    void Update() override;

private:
    Ref<Text> fpsText;
    Routine Sample();

    double fps = 0;
    bool updated = false;  // a new value waits to be shown
    RoutineHandle sampling;
};
