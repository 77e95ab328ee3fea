/*
 * Plays one main clip and one-shots beside it, each in a Playback of its own. Enabling enters the
 * source in the list of Audio, whose Update then calls UpdateSound to pass on the volume and drop
 * finished one-shots. Play on a source that is not enabled is only remembered, until OnEnable
 * carries it out or Stop cancels it.
 */
#include "platform/audio/AudioSource.h"

#include <algorithm>

#include "platform/audio/Audio.h"

REGISTER_CLASS(AudioSource)

AudioSource::AudioSource() = default;
AudioSource::~AudioSource() = default;

void AudioSource::OnEnable() {
    Audio::Add(this);
    // Must be set before Play, which otherwise would only note the wish in playWhenEnabled, and
    // that is cleared right after.
    sounding = true;
    if (playOnAwake || playWhenEnabled) Play();
    playWhenEnabled = false;
}

void AudioSource::OnDisable() {
    Stop();
    sounding = false;
    Audio::Remove(this);
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> newClip) {
    if (newClip == clip) return;
    // Only the main clip stops, and its play time returns to 0; one-shots go on.
    main.Stop();
    clip = std::move(newClip);
}

void AudioSource::Play() {
    if (!sounding)
        playWhenEnabled = true;
    else if (clip)
        Main().Start(clip);
}

void AudioSource::PlayOnce(std::shared_ptr<AudioClip> once, float onceVolume) {
    if (!sounding || !once) return;
    Playback& playback = oneShots.emplace_back();
    playback.volume = onceVolume;
    playback.Start(std::move(once));
}

void AudioSource::Stop() {
    playWhenEnabled = false;
    main.Stop();
    oneShots.clear();
}

void AudioSource::Pause() {
    Main().Pause();
    for (Playback& oneShot : oneShots) oneShot.Pause();
}

void AudioSource::Resume() {
    main.Resume();
    for (Playback& oneShot : oneShots) oneShot.Resume();
}

bool AudioSource::IsPlaying() const {
    return Main().IsPlaying() || std::any_of(oneShots.begin(), oneShots.end(),
                                             [](Playback& oneShot) { return oneShot.IsPlaying(); });
}

Seconds AudioSource::PlayTime() const {
    return Seconds(Main().PlayTime());
}

void AudioSource::SetPlayTime(Seconds time) {
    if (!clip) return;
    Main().SetPlayTime(std::clamp(time.value, 0.0, clip->Length().value));
}

// The playback learns of a changed `loop` just before it matters.
Playback& AudioSource::Main() const {
    main.loop = loop;
    return main;
}

void AudioSource::UpdateSound() {
    // Volume 0.5 in a group at -20 dB, with the main volume at 0 dB, gives 0.5 * 0.1 = 0.05. A
    // negative volume counts as 0.
    float gain = mute ? 0 : std::max(0.0f, volume) * AudioMixer::Gain(group);
    Main().UpdateSound(gain);
    for (Playback& oneShot : oneShots) oneShot.UpdateSound(gain);
    // Paused one-shots stay, or Resume would not find them.
    std::erase_if(oneShots, [](Playback& oneShot) { return !oneShot.IsPlaying() && !oneShot.IsPaused(); });
}
