#pragma once

#include "platform/audio/AudioClip.h"
#include "platform/audio/AudioMixer.h"
#include "platform/object/Component.h"

// Plays sounds. It goes on at real speed whatever the time scale is, and ends with its object's activity.
//
// The game's clock says how far a sound is, never the sound card; so everything behaves the same without one.
class AudioSource : public Component {
public:
    CLASS(AudioSource, Component)
    FIELDS(clip, volume, mute, loop, playOnAwake, group)
    OPTIONAL(clip)
    AudioSource();
    ~AudioSource() override;

    const std::shared_ptr<AudioClip>& Clip() const { return clip; }
    void SetClip(std::shared_ptr<AudioClip> clip);  // another one stops the source

    // Plays from the present play time, which is the beginning unless it was paused or set; from the beginning when
    // it plays already. On an object that is not active yet it starts with the activation.
    void Play();
    void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1);  // beside whatever else it plays
    void Stop();
    void Pause();
    void Resume();  // only what was paused
    bool IsPlaying() const;  // its clip or a sound played once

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
    struct Voice;
    void Advance(double seconds);

    std::shared_ptr<AudioClip> clip;
    std::unique_ptr<Voice> voice;                // of `clip`
    std::vector<std::unique_ptr<Voice>> onces;
    double playTime = 0;
    bool playing = false, paused = false;
    bool playWhenEnabled = false;
};
