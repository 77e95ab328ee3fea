/*
 * Plays, stops and fades sounds that callers name by type. Awake builds the table from type to
 * track, and each request becomes a job: AddJob stops what conflicts with it, then starts
 * RunAudioJob, which waits out the delay and hands over to PlayTrack. The routine's handle is kept
 * under its type, so that a later request can stop it. The master volumes take a separate way,
 * straight to the mixer.
 */
#include "audio/AudioController.h"

#include <algorithm>

#include "audio/SoundManager.h"
#include "backend/FetchTemplate.h"
#include "platform/base/Time.h"

REGISTER_CLASS(AudioController)

AudioController* G::AudioController() {
    return ::AudioController::GetPrefabInstance(FetchTemplate);
}

AudioSource* AudioController::MusicSource() {
    AudioController* controller = G::AudioController();
    return controller ? controller->MasterMusicAudioSource.Get() : nullptr;
}

AudioSource* AudioController::SFXSource() {
    AudioController* controller = G::AudioController();
    return controller ? controller->MasterSFXAudioSource.Get() : nullptr;
}

void AudioController::Awake() {
    SetMusicMasterVolume(G::Sound()->BGMVolume());
    SetSFXMasterVolume(G::Sound()->SFXVolume());
    for (const AudioTrack& track : tracks) {
        for (const AudioObject& audio : track.audio) {
            // The first entry wins: a type listed under two tracks belongs to the earlier one. The
            // table points into tracks, so that vector must not grow or be reordered afterwards.
            if (audioTable.emplace(audio.type, &track).second)
                Log("Registering audio [", audio.type, "]");
            else
                LogWarning("You are trying to register audio [", audio.type,
                           "] that has already been registered.");
        }
    }
}

void AudioController::OnDisable() {
    // Jobs still waiting for their delay never start, and fades stay where they are.
    StopAllRoutines();
}

// ---- Volumes

// In decibels, from off to full.
static void SetMasterVolume(const char* parameter, float volume, const float (&levels)[5]) {
    // The product is cut to an index from 0 to 4: 0.6 gives 2.4, so levels[2], which is -18 for
    // music. The upper bound lets values slightly above 1 still mean full, while 1.25 would
    // already reach index 5. Values out of range leave the mixer unchanged.
    if (volume >= 0 && volume < 1.25f) AudioMixer::Set(parameter, levels[int(volume * 4)]);
}

void AudioController::SetMusicMasterVolume(float newMusicMasterVal) {
    SetMasterVolume("MasterMusicVolume", newMusicMasterVal, {-80, -21, -18, -15, -10});
}

void AudioController::SetSFXMasterVolume(float newSFXMasterVal) {
    SetMasterVolume("MasterAmbSfxVolume", newSFXMasterVal, {-80, -18, -13, -8, -3});
}

// ---- Sounds by type

void AudioController::OnAwake(AudioType type, bool fade, Seconds delay) {
    AddJob({AudioAction::OnAwake, type, fade, delay});
}
void AudioController::ReleaseSoundAudio(AudioType type, bool fade, Seconds delay) {
    AddJob({AudioAction::ReleaseSound, type, fade, delay});
}
void AudioController::PressedSoundAudio(AudioType type, bool fade, Seconds delay) {
    AddJob({AudioAction::PressedSound, type, fade, delay});
}
void AudioController::DownSoundAudio(AudioType type, bool fade, Seconds delay) {
    AddJob({AudioAction::DownSound, type, fade, delay});
}
void AudioController::StopAudio(AudioType type, bool fade, Seconds delay) {
    AddJob({AudioAction::STOP, type, fade, delay});
}

void AudioController::AddJob(AudioJob job) {
    // Has to come before the new handle is stored, as it stops a running job of the same type and
    // would otherwise lose hold of it.
    StopConflictingJobs(job.type);
    Log("Starting job on [", job.type, "] with operation: ", job.action);
    jobs[job.type] = StartRoutine(RunAudioJob(job));
}

void AudioController::StopConflictingJobs(AudioType type) {
    const AudioTrack* needed = GetAudioTrack(type, "Get Audio Track Needed");
    for (auto& [otherType, job] : jobs) {
        if (!job.IsRunning()) continue;
        const AudioTrack* inUse = GetAudioTrack(otherType, "Get Audio Track In Use");
        // Without a known track for the new type, only an earlier job of that same type is
        // stopped.
        bool isOnSameSource = needed && inUse && needed->source == inUse->source;
        if (otherType == type || isOnSameSource) job.Stop();
    }
}

Routine AudioController::RunAudioJob(AudioJob job) {
    if (job.delay > 0_s) co_await Wait(job.delay);
    co_await PlayTrack(job);
    auto isOther = [&](const auto& other) { return other.first != job.type && other.second.IsRunning(); };
    Log("Job count: ", std::ranges::count_if(jobs, isOther));
}

Routine AudioController::PlayTrack(AudioJob job) {
    const AudioTrack* track = GetAudioTrack(job.type);
    if (!track || !track->source) co_return;

    AudioSource& source = *track->source;
    // The search can't miss: the table led from this type to this track because the track lists
    // it.
    source.SetClip(std::ranges::find(track->audio, job.type, &AudioObject::type)->clip);
    bool isStop = job.action == AudioAction::STOP;
    // ReleaseSound cuts off what the source is playing before it starts anew. A stop with a fade
    // leaves the source running until the volume is down.
    if (job.action == AudioAction::ReleaseSound || (isStop && !job.fade)) source.Stop();
    if (!isStop) source.Play();
    if (!job.fade) co_return;

    co_await Fade(track->source, isStop ? 1 : 0, isStop ? 0 : 1);
    // Checked again, because the source may have gone during the fade.
    if (isStop && track->source) track->source->Stop();
}

// In game time: it stands still while the game does.
Routine AudioController::Fade(Ref<AudioSource> source, float from, float to) {
    // Fading out from 1 to 0, the volume is 0.75 after a quarter of a second. Frames seldom land
    // exactly on one second, hence the final assignment of the target.
    for (double elapsed = 0; elapsed <= 1 && source; elapsed += Time::Delta()) {
        source->volume = from + float(elapsed) * (to - from);
        co_await NextFrame();
    }
    if (source) source->volume = to;
}

const AudioController::AudioTrack* AudioController::GetAudioTrack(AudioType type, const char* purpose) const {
    auto found = audioTable.find(type);
    if (found != audioTable.end()) return found->second;
    LogWarning("You are trying to <color=#fff>", purpose, "</color> for [", type,
               "] but no track was found supporting this audio type.");
    return nullptr;
}
