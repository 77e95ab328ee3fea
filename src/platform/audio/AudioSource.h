#pragma once

#include "platform/audio/AudioMixer.h"
#include "platform/audio/Playback.h"
#include "platform/object/Component.h"

// Plays sounds. It goes on at real speed whatever the time scale is, and stops when its object becomes
// inactive.
class AudioSource : public Component {
public:
    CLASS(AudioSource, Component)
    FIELDS(clip, volume, mute, loop, playOnAwake, group)
    OPTIONAL(clip)
    AudioSource();
    ~AudioSource() override;

    const std::shared_ptr<AudioClip>& Clip() const { return clip; }
    void SetClip(std::shared_ptr<AudioClip> clip);  // another one stops the source

    // Plays from the present play time, which is the beginning unless it was paused or set; from the
    // beginning when it plays already. On an object that is not active yet it starts with the activation.
    void Play();
    void PlayOnce(std::shared_ptr<AudioClip> clip,
                  float volume = 1);  // a one-shot, beside whatever else plays
    void Stop();
    void Pause();
    void Resume();           // only what was paused
    bool IsPlaying() const;  // its clip, or a sound played once

    Seconds PlayTime() const;
    void SetPlayTime(Seconds time);

    float volume = 1;
    bool mute = false;
    bool loop = false;
    bool playOnAwake = false;
    AudioGroup group = AudioGroup::Effects;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Audio;
    void UpdateSound();  // once a frame
    Playback& Main() const;

    std::shared_ptr<AudioClip> clip;
    mutable Playback main;
    mutable std::vector<Playback> oneShots;
    bool sounding = false;  // between OnEnable and OnDisable
    bool playWhenEnabled = false;
};
