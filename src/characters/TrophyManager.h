#pragma once

#include "characters/Trophy.h"
#include "core/engine/AbstractEngine.h"

// The player's trophies.
class TrophyManager : public AbstractEngine<TrophyManager> {
public:
    CLASS(TrophyManager, PlainEngine)

    Event<Trophy&> OnTrophyUnlocked, OnTrophyClaimed;

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
TrophyManager& Trophy();
}
