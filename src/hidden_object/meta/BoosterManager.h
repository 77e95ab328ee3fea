#pragma once

#include "core/engine/AbstractEngine.h"

// The player's boosters and those that are unlimited for a while.
class BoosterManager : public AbstractEngine<BoosterManager> {
public:
    CLASS(BoosterManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
::BoosterManager& BoosterManager();
}
