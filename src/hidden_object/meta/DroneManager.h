#pragma once

#include "core/engine/AbstractEngine.h"

// The drone of the current chapter.
class DroneManager : public AbstractEngine<DroneManager> {
public:
    CLASS(DroneManager, PlainEngine)
};

namespace G {
::DroneManager& DroneManager();
}
