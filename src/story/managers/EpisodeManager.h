#pragma once

#include "core/engine/AbstractEngine.h"

// The episodes of all stories.
class EpisodeManager : public AbstractEngine<EpisodeManager> {
public:
    CLASS(EpisodeManager, PlainEngine)
};
