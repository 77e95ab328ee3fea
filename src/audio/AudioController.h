#pragma once

#include "core/engine/Singletons.h"

// The volumes that the player chose, and the groups of sounds they hold for.
class AudioController : public SingletonPrefab<AudioController> {
public:
    CLASS(AudioController, Component)
};

namespace G {
::AudioController* AudioController();  // none until its template has arrived
}
