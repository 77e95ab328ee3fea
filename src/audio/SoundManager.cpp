/*
 * Plays effects and background music on two sources taken from the AudioController. Names are
 * turned into clips by coroutines and bundle fetches, whose callbacks then start the playing, so a
 * call by name can return before anything is heard. Effects are cached; music is tracked by its
 * clip, its source and the last position seen. Update watches that source and reports progress.
 * Requested stops and natural ends both go through EndBGM, which raises OnBGMStop.
 */
#include "audio/SoundManager.h"

#include "audio/AudioController.h"
#include "backend/AssetBundleManager.h"
#include "backend/download/DownloadEngine.h"
#include "core/records/save/ConfigData.h"
#include "core/util/GameUtil.h"
#include "platform/assets/Resources.h"
#include "platform/text/Utf8.h"
#include "saves/DataManager.h"

REGISTER_CLASS(SoundManager)

SoundManager* G::Sound() {
    return SoundManager::Instance();
}

namespace {

constexpr const char* MusicFolder = "Music/album-001/";

// Logs why a request is turned down and returns false, so that callers can refuse in a single
// return statement.
template <class... Parts>
bool Refuse(const Parts&... reason) {
    CDebug::LogWarning("[SoundManager].", reason...);
    return false;
}

// The sources can carry clips of others, so the name is compared before anything is stopped. Case
// is ignored, and a source without a clip holds nothing.
bool Holds(const AudioSource* source, const std::string& clipName) {
    return source && source->Clip() && Utf8::EqualsIgnoreCase(source->Clip()->name, clipName);
}

}  // namespace

Engines SoundManager::Dependencies() {
    return {&G::Download()};
}

void SoundManager::PreInit() {
    BaseEngine::PreInit();
    Log("SoundManager PreInit");
}

void SoundManager::SetUp() {
    Log("SoundManager.InitializeEngine : ", GameUtil::GetExecTime(executionStart));
    G::AudioController();  // from now on everything is as loud as the player wants it
}

void SoundManager::StartEngine() {
    Log("SoundManager.StartEngine...");
    isStarted = true;
    isPaused = false;
    OnStarted(*this);
}

void SoundManager::PauseEngine() {
    Log("SoundManager.PauseEngine...");
    isStarted = false;
    isPaused = true;
    OnPaused(*this);
}

void SoundManager::StopEngine() {
    Log("SoundManager.StopEngine...");
    isStarted = false;
    OnStopped(*this);
}

void SoundManager::ResetEngine() {
    Log("SoundManager.ResetEngine...");
    BaseEngine::ResetEngine();
}

// ---- Effects

void SoundManager::LoadSFX(std::string sfxName, OnClip onLoad) {
    // The cache and the game's own resources come first, then the bundle that carries the effect's
    // name. onLoad hears the outcome either way.
    OnClip onResource(this, [=, this](std::shared_ptr<AudioClip> clip) {
        if (clip) return onLoad(clip);
        Refuse("ac is null !!! try to load from server ...");
        OnClip onFetched(this, [=, this](std::shared_ptr<AudioClip> fetched) {
            // Stored under the clip's own name, not the requested one. An entry that is there
            // already stays.
            if (fetched) _sfxList.emplace(fetched->name, fetched);
            onLoad(fetched);
        });
        G::AssetBundle()->FetchAudioAsync(sfxName, sfxName, onFetched);
    });
    LoadSFXResource(sfxName, onResource);
}

// A known effect is answered within the call, an unknown one by the coroutine, so callers must be
// ready for both.
void SoundManager::LoadSFXResource(std::string sfxName, OnClip onLoad) {
    auto known = _sfxList.find(sfxName);
    if (known != _sfxList.end())
        onLoad(known->second);
    else
        StartRoutine(FindSFX(std::move(sfxName), std::move(onLoad)));
}

Routine SoundManager::FindSFX(std::string sfxName, OnClip onLoad) {
    std::shared_ptr<AssetLoad> load = Resources::LoadAsync<AudioClip>(sfxName);
    co_await load;
    auto clip = load->Get<AudioClip>();
    if (clip) _sfxList.emplace(clip->name, clip);
    onLoad(clip);
}

void SoundManager::PlaySFX(std::string sfxName) {
    LoadSFX(std::move(sfxName), {this, &SoundManager::PlayClip});
}

// Stops whatever the effects source is playing, so a new effect cuts off the former one. The
// volume is taken at this moment.
void SoundManager::PlayClip(std::shared_ptr<AudioClip> clip) {
    AudioSource* source = AudioController::SFXSource();
    if (!clip || !source) return;
    source->Stop();
    source->SetClip(clip);
    source->volume = SFXVolume();
    source->mute = IsSFXMuted;
    source->Play();
}

bool SoundManager::StopSFX(const std::string& sfxName) {
    auto known = _sfxList.find(sfxName);
    if (known == _sfxList.end()) return Refuse("SFX '", sfxName, "' not found !!!");
    AudioSource* source = AudioController::SFXSource();
    if (!Holds(source, sfxName)) return Refuse("No Used AudioSource found for clip '", sfxName, "' !!!");

    // Unload needs the clip, which the source gives up in the next step.
    Unload(source->Clip());
    source->SetClip(nullptr);
    return true;
}

bool SoundManager::StopSFX(const std::shared_ptr<AudioClip>& audioClip) {
    return audioClip && StopSFX(audioClip->name);
}

// Drops the cache's reference, unless the music now playing has the same name. onUnload runs in
// each case, also for null.
void SoundManager::Unload(const std::shared_ptr<AudioClip>& audioClip, Action onUnload) {
    bool isMusicNow = audioClip && _currentBGMSource && _currentBGMSource->IsPlaying() &&
                      Holds(_currentBGMSource, audioClip->name);
    // The name is copied because erasing may free the clip that owns it.
    if (audioClip && !isMusicNow) _sfxList.erase(std::string(audioClip->name));
    onUnload();
}

// ---- Finding music

void SoundManager::LoadBGM(std::string bgmName, OnClip onLoad) {
    Log("Try to load from server...");
    // The callbacks are built from the last step to the first, as the later one copies the one it
    // falls back on. The order of the search is server, then resources, then, inside FindBGM, the
    // bundle once more. Only after that does OnBGMMissing report the failure.
    OnClip onResource(this, [=, this](std::shared_ptr<AudioClip> clip) {
        if (clip)
            onLoad(clip);
        else
            OnBGMMissing(bgmName);
    });
    OnClip onFetched(this, [=, this](std::shared_ptr<AudioClip> clip) {
        if (clip) return onLoad(clip);
        CDebug::LogError("[SoundManager].Failed to load BGM from server !!!");
        Log("Try to load from resource...");
        LoadBGMResource(bgmName, onResource);
    });
    G::AssetBundle()->FetchAudioAsync(bgmName, bgmName, onFetched);
}

void SoundManager::OnBGMMissing(const std::string& bgmName) {
    // Cleared before the error goes out, since a listener may want to play another clip, which is
    // refused while the flag is set.
    _processingBGM = false;
    CDebug::LogError("[SoundManager].Failed to load BGM from resource as well...");
    OnError(bgmName, "Failed to load BGM '" + bgmName + "'");
}

void SoundManager::LoadBGMResource(std::string bgmName, OnClip onLoad) {
    StartRoutine(FindBGM(std::move(bgmName), std::move(onLoad)));
}

Routine SoundManager::FindBGM(std::string bgmName, OnClip onLoad) {
    // "first-drops" becomes "Music/album-001/first-drops" for the resources, while the bundle goes
    // by the bare name.
    std::string path = MusicFolder + bgmName;
    std::shared_ptr<AssetLoad> load = Resources::LoadAsync<AudioClip>(path);
    co_await load;
    if (auto clip = load->Get<AudioClip>()) {
        onLoad(clip);
        co_return;
    }
    Log("Failed to load '", path, "'");
    Log("try to load from asset bundle...");
    G::AssetBundle()->FetchAudioAsync(bgmName, bgmName, onLoad);
}

// ---- Playing music

bool SoundManager::PlayBGM(std::string bgmName, float fadeDuration, float position) {
    Log("PlayBGM '", bgmName, "', fade ", fadeDuration, ", position ", position);
    // Set until a clip arrives or the search fails. Meanwhile StopBGM and playing by clip are
    // refused. Another request by name isn't, and the first clip to arrive clears the flag for
    // both.
    _processingBGM = true;
    LoadBGM(bgmName, {this, [=, this](std::shared_ptr<AudioClip> clip) { StartBGM(clip, position); }});
    // True means only that loading has begun. A clip that can't be found is reported later,
    // through OnError.
    return true;
}

bool SoundManager::PlayBGM(std::shared_ptr<AudioClip> audioClip, float fadeDuration, float position) {
    if (_processingBGM) return Refuse("BGM Source is in process !!!");
    if (!audioClip) return false;
    Log("PlayBGM '", audioClip->name, "', fade ", fadeDuration, ", position ", position);
    return StartBGM(std::move(audioClip), position);
}

bool SoundManager::StartBGM(std::shared_ptr<AudioClip> clip, float position) {
    // Cleared first, so that a missing source doesn't leave later requests blocked.
    _processingBGM = false;
    AudioSource* source = AudioController::MusicSource();
    if (!source) return false;

    // What was playing is replaced without an OnBGMStop. Whoever relies on that event stops the
    // music before starting the next.
    source->Stop();
    source->SetClip(clip);
    _currentBGMSource = source;
    currentBGM = std::move(clip);
    currentPosition = position;
    IsBGMPaused = false;
    // Does nothing without currentBGM and its source, so it has to follow their assignment.
    ApplyBGMVolume();
    source->SetPlayTime(Seconds(position));
    source->Play();
    // Raised last, when all state is in place, because a listener may stop this music right away.
    // The jukebox does so when it was told to stop during loading.
    OnBGMPlay(source, true, position);
    return true;
}

void SoundManager::Update() {
    // There are three cases. The clip plays, and its position is reported. It is on the source but
    // silent without being paused, so it has ended. Or another clip has taken the source, which
    // ends this one even while paused.
    if (!currentBGM) return;
    AudioSource* source = _currentBGMSource;
    bool isOnSource = source && source->Clip() == currentBGM;
    if (isOnSource && source->IsPlaying()) {
        currentPosition = float(source->PlayTime().value);
        OnBGMPlaying(source, currentPosition);
    } else if (!isOnSource || !IsBGMPaused) {
        // The source may no longer tell where this music was, so the last position seen in a frame
        // is reported.
        EndBGM(currentBGM, true, currentPosition);
    }
}

bool SoundManager::Seek(float position) {
    if (!_currentBGMSource) return false;
    _currentBGMSource->SetPlayTime(Seconds(position));
    return true;
}

bool SoundManager::PauseBGM() {
    if (!_currentBGMSource) return Refuse("_currentBGMSource is NULL !!!");
    _currentBGMSource->Pause();
    IsBGMPaused = true;
    return true;
}

bool SoundManager::UnPauseBGM() {
    if (!_currentBGMSource) return Refuse("_currentBGMSource is NULL !!!");
    _currentBGMSource->Resume();
    IsBGMPaused = false;
    return true;
}

bool SoundManager::StopBGM() {
    if (!_currentBGMSource) return Refuse("_currentBGMSource is NULL !!!");
    const std::shared_ptr<AudioClip>& clip = _currentBGMSource->Clip();
    return StopBGM(clip ? clip->name : "");
}

bool SoundManager::StopBGM(const std::string& bgmName, float fadeDuration) {
    Log("StopBGM '", bgmName, "', fade ", IsBGMPaused ? 0 : fadeDuration);
    if (_processingBGM) return Refuse("BGM Source is in process !!!");
    // The source is asked, not currentBGM, so music that others have put there is stopped too if
    // its name fits.
    AudioSource* source = AudioController::MusicSource();
    if (!Holds(source, bgmName)) return Refuse("BGM '", bgmName, "' not found !!!");

    // Both values have to be read before Stop changes them.
    bool wasPlaying = source->IsPlaying();
    float position = float(source->PlayTime().value);
    source->Stop();
    // EndBGM takes the clip off through this pointer, which may be null when others started the
    // music.
    _currentBGMSource = source;
    EndBGM(source->Clip(), wasPlaying, position);
    return true;
}

bool SoundManager::StopBGM(const std::shared_ptr<AudioClip>& audioClip, float fadeDuration) {
    return audioClip && StopBGM(audioClip->name, fadeDuration);
}

// The clip is taken by value: callers pass currentBGM or the source's own clip, and both are let
// go of here.
void SoundManager::EndBGM(std::shared_ptr<AudioClip> clip, bool wasPlaying, float position) {
    // Cleared before the event, so that a value found afterwards can only come from a listener who
    // has begun new music. The source then belongs to that music and is left alone.
    currentBGM = nullptr;
    IsBGMPaused = false;
    Unload(clip);
    OnBGMStop(clip->name, wasPlaying, true, position);
    // Only now: who hears of it asks the source which music it was, and may have begun the next one.
    if (currentBGM) return;
    // Others may have put their clip on the source by now, and that one stays.
    if (_currentBGMSource && _currentBGMSource->Clip() == clip) _currentBGMSource->SetClip(nullptr);
    _currentBGMSource = nullptr;
}

// ---- Volumes

float SoundManager::BGMVolume() const {
    // Muting leaves the stored volume as it is, so unmuting brings it back.
    return IsBGMMuted ? 0 : G::Data().ConfigData->BGMVolume;
}

float SoundManager::SFXVolume() const {
    return IsSFXMuted ? 0 : G::Data().ConfigData->SFXVolume;
}

void SoundManager::SetBGMVolume(float volume) {
    // The save takes the new volume even while muted. The source of the playing music gets 0 until
    // it is unmuted.
    G::Data().ConfigData->BGMVolume = volume;
    if (AudioController* controller = G::AudioController()) controller->SetMusicMasterVolume(volume);
    ApplyBGMVolume();
}

void SoundManager::SetSFXVolume(float volume) {
    G::Data().ConfigData->SFXVolume = volume;
    if (AudioController* controller = G::AudioController()) controller->SetSFXMasterVolume(volume);
}

void SoundManager::MuteBGM() {
    IsBGMMuted = true;
    ApplyBGMVolume();
}

void SoundManager::UnmuteBGM() {
    IsBGMMuted = false;
    ApplyBGMVolume();
}

// Music of others on the same source is as loud as they want it.
void SoundManager::ApplyBGMVolume() {
    if (!currentBGM || !_currentBGMSource) return;
    _currentBGMSource->volume = BGMVolume();
    _currentBGMSource->mute = IsBGMMuted;
}
