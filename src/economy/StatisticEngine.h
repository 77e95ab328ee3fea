#pragma once

#include "core/engine/AbstractEngine.h"

// Numbers about what the player did, by name.
class StatisticEngine : public AbstractEngine<StatisticEngine> {
public:
    CLASS(StatisticEngine, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.1; }
};
