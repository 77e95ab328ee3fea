#pragma once

#include "platform/audio/AudioSource.h"

class FadeAudioSource {
public:
    // In real time, also while the game is paused. It ends when the source gets another clip. Of two at the
    // same time on a source both would set its volume: stop the former one.
    static Routine StartFade(Ref<AudioSource> audioSource, Seconds duration, float targetVolume);
};
