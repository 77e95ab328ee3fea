#pragma once

#include "platform/object/Component.h"

// Jitter: makes its object jump around the position where it began.
class PositionRandomizer : public Component {
public:
    CLASS(PositionRandomizer, Component)
    FIELDS(radius, updateDurationSeconds, updateRandomizerSeconds, randomizeX, randomizeY, randomizeZ)

    float radius = 5;  // it goes as far as the square of this
    float updateDurationSeconds = 1;
    float updateRandomizerSeconds = 0.5f;  // that a pause may be longer or shorter
    bool randomizeX = true, randomizeY = true, randomizeZ = true;

protected:
    void Start() override { StartRoutine(Jump()); }

private:
    Routine Jump();
};
