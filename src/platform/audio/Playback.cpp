/*
 * Tracks by the real-time clock how far a clip has played, and makes a voice follow. While it
 * plays, the time is now minus `begin`; otherwise it is `position`. Settle brings this state up to
 * date before it is read, and UpdateSound tries to make a voice whenever one is missing.
 */
#include "platform/audio/Playback.h"

#include <cmath>

#include "platform/audio/AudioVoice.h"
#include "platform/base/Time.h"

Playback::Playback() = default;
Playback::Playback(Playback&&) noexcept = default;
Playback& Playback::operator=(Playback&&) noexcept = default;
Playback::~Playback() = default;

void Playback::Start(std::shared_ptr<AudioClip> newClip) {
    // Stop sets position to 0, so a playing clip begins anew, while a paused one keeps its place:
    // position 3 at time 100 gives a begin of 97.
    if (IsPlaying()) Stop();
    clip = std::move(newClip);
    begin = Time::RealNow() - position;
    playing = true;
    paused = false;
}

void Playback::Stop() {
    playing = paused = false;
    position = 0;
    clip = nullptr;
    voice = nullptr;
}

void Playback::Pause() {
    if (!IsPlaying()) return;
    // Must be asked while playing is still true, or PlayTime would return the old position.
    position = PlayTime();
    playing = false;
    paused = true;
    voice = nullptr;
}

void Playback::Resume() {
    if (paused) Start(clip);
}

bool Playback::IsPlaying() {
    Settle();
    return playing;
}

double Playback::PlayTime() {
    Settle();
    return playing ? Time::RealNow() - begin : position;
}

void Playback::SetPlayTime(double seconds) {
    position = seconds;
    begin = Time::RealNow() - seconds;
    // Its buffers belong to the old place; UpdateSound makes another voice at the new one.
    voice = nullptr;
}

void Playback::Settle() {
    if (!playing) return;
    double length = clip->Length().value;
    double time = Time::RealNow() - begin;
    if (time < length) return;
    if (loop) {
        // With length 2 and time 5, begin moves by 4, which leaves a time of 1.
        begin += std::floor(time / length) * length;
        return;
    }
    // The card is a little behind the clock: let it play the last notes.
    AudioVoice::LetFinish(std::move(voice));
    // Comes after the voice was handed over, as Stop would cut it off.
    Stop();
}

void Playback::UpdateSound(float gain) {
    if (!IsPlaying()) return;
    if (!voice) voice = AudioVoice::Make(*clip, PlayTime());
    if (voice) voice->Update(gain * volume, loop);
}
