#pragma once

#include "core/engine/AbstractEngine.h"
#include "core/engine/Singletons.h"

class AudioSource;

// Plays effects and background music by name.
class SoundManager : public PersistentSingletonBehaviour<SoundManager>, public BaseEngine {
public:
    CLASS(SoundManager, Component)

    // Whether it worked, and the position in seconds.
    Event<AudioSource*, bool, float> OnBGMPlay;
    // The clip, whether it was playing, whether it stopped, and where.
    Event<std::string, bool, bool, float> OnBGMStop;

    bool UseUpdate() const override { return true; }
    std::string ToText() const override { return ClassName(); }
};

namespace G {
SoundManager* Sound();  // none while the game quits
}
