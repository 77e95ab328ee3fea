/*
 * Declares an engine that asks to be updated, with an interval of 0.5, and is reached through
 * G::GlobalReward.
 */
#pragma once

#include "core/engine/AbstractEngine.h"

// Rewards that every player gets once.
class GlobalRewardManager : public AbstractEngine<GlobalRewardManager> {
public:
    CLASS(GlobalRewardManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
GlobalRewardManager& GlobalReward();
}
