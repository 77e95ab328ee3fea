/*
 * Moves a source's volume in a straight line to a target, one step per frame, as a coroutine that
 * ends once the time is up or the source is gone.
 */
#include "audio/FadeAudioSource.h"

#include <algorithm>

#include "core/engine/CDebug.h"
#include "platform/base/Time.h"

Routine FadeAudioSource::StartFade(Ref<AudioSource> audioSource, Seconds duration, float targetVolume) {
    std::shared_ptr<AudioClip> clip = audioSource ? audioSource->Clip() : nullptr;
    if (!clip) {
        std::string source = audioSource ? audioSource->ToString() : "";
        CDebug::LogError("[FadeAudioSource].No clip set: ", source, " - aborting the fade");
        co_return;
    }
    float startVolume = audioSource->volume;
    for (double elapsed = 0; elapsed < duration.value;) {
        elapsed += Time::RealDelta();
        // Capped at 1 so that a long last frame lands on the target. From 0.2 to 1.0, half the
        // time gives 0.6.
        float part = float(std::min(elapsed / duration.value, 1.0));
        audioSource->volume = startVolume + part * (targetVolume - startVolume);
        co_await NextFrame();
        if (!audioSource || audioSource->Clip() != clip) co_return;
    }
}
