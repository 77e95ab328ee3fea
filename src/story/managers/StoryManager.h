#pragma once

#include "core/engine/AbstractEngine.h"

// The stories, and the one that the player follows.
class StoryManager : public AbstractEngine<StoryManager> {
public:
    CLASS(StoryManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};
