#pragma once

#include "core/engine/AbstractEngine.h"

// What commanders, drones, warehouse and conveyor belt can be upgraded in.
class AbilityManager : public AbstractEngine<AbilityManager> {
public:
    CLASS(AbilityManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
::AbilityManager& AbilityManager();
}
