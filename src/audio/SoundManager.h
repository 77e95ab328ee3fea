#pragma once

#include "core/engine/AbstractEngine.h"
#include "core/engine/Singletons.h"

// Plays effects and background music by name.
class SoundManager : public PersistentSingletonBehaviour<SoundManager>, public BaseEngine {
public:
    CLASS(SoundManager, Component)

    bool UseUpdate() const override { return true; }
    std::string ToText() const override { return ClassName(); }
};
