#pragma once

#include "core/engine/AbstractEngine.h"

// The conveyor belt that carries what was found, and its upgrades.
class ConveyorBeltManager : public AbstractEngine<ConveyorBeltManager> {
public:
    CLASS(ConveyorBeltManager, PlainEngine)
};

namespace G {
::ConveyorBeltManager& ConveyorBeltManager();
}
