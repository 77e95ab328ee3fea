#pragma once

#include "core/engine/AbstractEngine.h"

// Which tutorials the player has seen and which one runs.
class TutorialManager : public AbstractEngine<TutorialManager> {
public:
    CLASS(TutorialManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};
