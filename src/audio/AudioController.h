#pragma once

#include <map>
#include <vector>

#include "audio/AudioType.h"
#include "core/engine/Singletons.h"
#include "platform/audio/AudioSource.h"

// Plays the sounds of scenes and levels by type, and turns the player's volumes into those of the mixer. Its
// template says which source plays which type; types on one source stop each other.
//
//     if (AudioController* audio = G::AudioController()) audio->OnAwake(AudioType::SFX_HO_ClickSuccess_03);
class AudioController : public SingletonPrefab<AudioController> {
public:
    CLASS(AudioController, Component)
    FIELDS(debug, tracks, MasterMusicAudioSource, MasterSFXAudioSource)

    // The first four all play the sound. With `fade` it fades in or out within a second; without, its source
    // stays as loud as it was.
    void OnAwake(AudioType type, bool fade = false, Seconds delay = {});
    void ReleaseSoundAudio(AudioType type, bool fade = false, Seconds delay = {});
    void PressedSoundAudio(AudioType type, bool fade = false, Seconds delay = {});
    void DownSoundAudio(AudioType type, bool fade = false, Seconds delay = {});
    void StopAudio(AudioType type, bool fade = false, Seconds delay = {});

    // 0 to 1, in steps of a quarter.
    void SetMusicMasterVolume(float newMusicMasterVal);
    void SetSFXMasterVolume(float newSFXMasterVal);

    MEMBER_ENUM(AudioAction, OnAwake, ReleaseSound, PressedSound, DownSound, STOP)

    struct AudioObject {
        AudioType type = AudioType::None;
        std::shared_ptr<AudioClip> clip;
        FIELDS(type, clip)
    };
    struct AudioTrack {
        Ref<AudioSource> source;
        std::vector<AudioObject> audio;
        FIELDS(source, audio)
    };

    bool debug = false;  // writes log lines
    std::vector<AudioTrack> tracks;
    Ref<AudioSource> MasterMusicAudioSource, MasterSFXAudioSource;  // for clips played by name
    // The same of the game's own controller; null while one of them is missing.
    static AudioSource* MusicSource();
    static AudioSource* SFXSource();

protected:
    void Awake() override;
    void OnDisable() override;

private:
    struct AudioJob {
        AudioAction action;
        AudioType type;
        bool fade;
        Seconds delay;
    };
    void AddJob(AudioJob job);
    void StopConflictingJobs(AudioType type);
    Routine RunAudioJob(AudioJob job);
    Routine PlayTrack(AudioJob job);
    Routine Fade(Ref<AudioSource> source, float from, float to);
    const AudioTrack* GetAudioTrack(AudioType type, const char* purpose = "") const;

    template <class... Parts>
    void Log(const Parts&... parts) const {
        if (debug) ::Log::Info(CDebug::Join("[Audio Controller]: ", parts...));
    }
    template <class... Parts>
    void LogWarning(const Parts&... parts) const {
        if (debug) ::Log::Warning(CDebug::Join("[Audio Controller]: ", parts...));
    }

    std::map<AudioType, const AudioTrack*> audioTable;
    std::map<AudioType, RoutineHandle> jobs;  // also those that have ended
};

namespace G {
::AudioController* AudioController();  // null until its template has arrived, and while the game quits
}
