#pragma once

#include "platform/audio/AudioClip.h"

class AudioVoice;

// One clip being played. The game's clock says how far it is, and the sound card follows; so everything
// behaves the same on a machine without sound.
class Playback {
public:
    Playback();
    Playback(Playback&&) noexcept;
    Playback& operator=(Playback&&) noexcept;
    ~Playback();

    void Start(std::shared_ptr<AudioClip> clip);  // at the present play time; when playing, anew
    void Stop();                                  // back to 0
    void Pause();
    void Resume();
    bool IsPlaying();
    bool IsPaused() const { return paused; }

    double PlayTime();
    void SetPlayTime(double seconds);

    // Once a frame: makes the sound card play what it should. `gain` is a factor.
    void UpdateSound(float gain);

    bool loop = false;
    float volume = 1;

private:
    void Settle();  // notices the end of the clip, or of a round of it

    std::shared_ptr<AudioClip> clip;
    bool playing = false, paused = false;
    double position = 0;  // while it does not play
    double begin = 0;     // while it does: when the clip's beginning was played, in real time
    std::unique_ptr<AudioVoice> voice;
};
