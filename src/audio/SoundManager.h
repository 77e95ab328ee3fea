#pragma once

#include <map>

#include "core/engine/AbstractEngine.h"
#include "core/engine/Logger.h"
#include "core/engine/Singletons.h"
#include "platform/audio/AudioSource.h"

// Plays effects and background music by the name of the clip, on the two master sources of the
// AudioController, and keeps the player's volumes. Clips come with the game or from bundles of their name.
//
//     G::Sound()->PlaySFX("SFX/chime");
//     G::Sound()->PlayBGM("first-drops");
//
// Times are in seconds. Music starts and stops immediately, whatever the fade.
class SoundManager : public PersistentSingletonBehaviour<SoundManager>, public BaseEngine {
public:
    CLASS(SoundManager, Component)
    using OnClip = Callback<std::shared_ptr<AudioClip>>;  // gets null when there is no such clip

    // ---- Effects. What was loaded stays until somebody unloads it.
    void LoadSFX(std::string sfxName, OnClip onLoad = {});
    void LoadSFXResource(std::string sfxName, OnClip onLoad);  // of those that came with the game
    void PlaySFX(std::string sfxName);
    bool StopSFX(const std::string& sfxName);
    bool StopSFX(const std::shared_ptr<AudioClip>& audioClip);

    // ---- Music. It is loaded anew each time. Of two that are on their way, the later one to arrive goes on
    // playing.
    void LoadBGM(std::string bgmName, OnClip onLoad = {});  // without a clip OnError is raised instead
    void LoadBGMResource(std::string bgmName, OnClip onLoad);
    bool PlayBGM(std::string bgmName, float fadeDuration = 0, float position = 0);
    bool PlayBGM(std::shared_ptr<AudioClip> audioClip, float fadeDuration = 0, float position = 0);
    bool Seek(float position);
    bool PauseBGM();
    bool UnPauseBGM();
    bool StopBGM();
    bool StopBGM(const std::string& bgmName, float fadeDuration = 0);
    bool StopBGM(const std::shared_ptr<AudioClip>& audioClip, float fadeDuration = 0);
    AudioSource* CurrentBGMSource() const { return _currentBGMSource; }  // null while it plays nothing

    // Forgets a clip. Others who hold it can go on playing it.
    void Unload(const std::shared_ptr<AudioClip>& audioClip, Action onUnload = {});

    // ---- Volumes, 0 to 1. They read 0 while muted.
    float BGMVolume() const;
    float SFXVolume() const;
    void SetBGMVolume(float volume);
    void SetSFXVolume(float volume);
    void MuteBGM();
    void UnmuteBGM();
    bool IsBGMMuted = false, IsSFXMuted = false;  // music that plays already follows MuteBGM alone
    bool IsBGMPaused = false;

    // Whether it worked, and the position.
    Event<AudioSource*, bool, float> OnBGMPlay;
    Event<AudioSource*, float> OnBGMPlaying;  // in every frame
    // The clip, whether it was playing, whether it stopped, and where. Also when it has ended by itself.
    Event<std::string, bool, bool, float> OnBGMStop;
    Event<std::string, std::string> OnError;  // the clip, and what is wrong

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;
    void PreInit() override;
    // Music and sounds don't stop the game's time.
    void StartEngine() override;
    void PauseEngine() override;
    void StopEngine() override;
    void ResetEngine() override;
    std::string ToString() const override { return ClassName(); }

protected:
    void SetUp() override;
    void Update() override;

private:
    static constexpr Logger Log{"[SoundManager]."};

    Routine FindSFX(std::string sfxName, OnClip onLoad);
    void PlayClip(std::shared_ptr<AudioClip> clip);
    Routine FindBGM(std::string bgmName, OnClip onLoad);
    void OnBGMMissing(const std::string& bgmName);
    bool StartBGM(std::shared_ptr<AudioClip> clip, float position);
    void EndBGM(std::shared_ptr<AudioClip> clip, bool wasPlaying, float position);
    void ApplyBGMVolume();

    std::map<std::string, std::shared_ptr<AudioClip>> _sfxList;  // by their own names
    Ref<AudioSource> _currentBGMSource;
    std::shared_ptr<AudioClip> currentBGM;  // what this plays there, or has paused; others play there too
    float currentPosition = 0;
    bool _processingBGM = false;
};

namespace G {
SoundManager* Sound();  // null while the game quits
}
