#include "audio/BasicMusicPlayer.h"

#include <algorithm>

#include "audio/AudioController.h"
#include "audio/FadeAudioSource.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"
#include "backend/GameDBEngine.h"
#include "core/engine/CoroutineManager.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(BasicMusicPlayer)

BasicMusicPlayer& G::BasicMusicPlayer() {
    return ::BasicMusicPlayer::Instance();
}

namespace {

constexpr Seconds FadeTime = 3_s;

// The last seconds may have passed while nobody looked: then it stands at the beginning. One that somebody
// has paused stands elsewhere.
bool IsOver(const AudioSource& source) {
    if (!source.Clip()) return true;
    if (!source.IsPlaying()) return source.PlayTime() == 0_s;
    return source.PlayTime() > source.Clip()->Length() - FadeTime;
}

// The player has chosen other music. Without a network it may never come.
bool IsJukeboxOn() {
    return G::Music().State != MusicManagerState::Idle && !G::Music().IsLate();
}

// None as long as the story is not there to play to.
const CommanderData* FindCommander() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter && !chapter->SubChapters().empty() ? G::CommanderManager().GetSelectedCommander()
                                                      : nullptr;
}

}  // namespace

Engines BasicMusicPlayer::Needs() {
    return {&G::GameDB(), &G::Data()};
}

void BasicMusicPlayer::SetUp() {
    G::Sound()->OnBGMPlay += {this, [this] { fade.Stop(); }};
    G::CoroutineManager()->StartRoutine(FetchAlbums());
    G::CoroutineManager()->StartRoutine(WaitForCommander());
}

// ---- Fetching

// One after the other, so that the start has most of the network for itself.
Routine BasicMusicPlayer::FetchAlbums() {
    std::shared_ptr<GameDB> db = G::GameDB().DB;
    for (const auto& album : db->MusicAlbums) {
        Log("[FetchAlbum] - Fetching Album: ", album->Name);
        for (const Song& song : FindRows(db->Musics, &MusicDB::MusicAlbumId, album->Id)) {
            std::function<bool()> isReady = [this, song] {
                return FetchSong(*song).status == clipStatus::Ready;
            };
            co_await WaitUntil(isReady);
        }
    }
}

BasicMusicPlayer::SongClip& BasicMusicPlayer::FetchSong(const MusicDB& song) {
    SongClip& known = musicClips[song.Id];
    if (known.status != clipStatus::NotReady) return known;
    Log("[FetchSong] - Start Fetching Song: ", song.MusicName);
    known.status = clipStatus::Fetching;
    SoundManager::OnClip onFetched(this, [this, id = song.Id, name = song.MusicName](auto clip) {
        Log("[FetchSong] - Done Fetching Song: ", name);
        musicClips[id] = {clipStatus::Ready, clip};
        Log("[FetchSong] - Finish Fetching Song: ", name);
    });
    G::Sound()->LoadBGMResource(song.MusicName, onFetched);
    return known;
}

bool BasicMusicPlayer::IsMissing(const MusicDB& song) {
    const SongClip& known = musicClips[song.Id];
    return known.status == clipStatus::Ready && !known.clip;
}

// ---- Which song

Routine BasicMusicPlayer::WaitForCommander() {
    while (!FindCommander()) co_await WaitReal(0.25_s);
    PlayMusicBasedOnCommander(FindCommander());
}

void BasicMusicPlayer::PlayMusicBasedOnCommander(const CommanderData* commander) {
    if (!commander) return;
    int album = commander->MusicAlbumID();
    const Table<MusicDB>& songs = G::GameDB().DB->Musics;
    Table<MusicDB> ofAlbum = FindRows(songs, &MusicDB::MusicAlbumId, album, &MusicDB::Type, MusicType::Full);
    // The jukebox may have left it at a sample.
    Song song = FindRow(ofAlbum, &MusicDB::Id, G::Data().UserData->GetMusicAlbumSave(album)->LastMusicId);
    if (!song && !ofAlbum.empty()) song = ofAlbum.front();
    if (!song) return;

    musicAlbumId = album;
    musicSongs = std::move(ofAlbum);
    SetCurrentSong(song);
    if (!playerLoop) playerLoop = G::CoroutineManager()->StartRoutine(PlayerLoop());
}

void BasicMusicPlayer::SetCurrentSong(Song song) {
    currentSong = std::move(song);
    G::Data().UserData->GetMusicAlbumSave(musicAlbumId)->LastMusicId = currentSong->Id;
}

// The next one that is there, or the same again. Else the next one that may still come; when the whole album
// is missing, what plays goes on.
void BasicMusicPlayer::ChooseNextSong() {
    auto current = std::ranges::find(musicSongs, currentSong->Id, [](const Song& song) { return song->Id; });
    size_t next = current == musicSongs.end() ? 0 : size_t(current - musicSongs.begin()) + 1;
    for (bool isThere : {true, false}) {
        for (size_t i = 0; i < musicSongs.size(); ++i) {
            const Song& song = musicSongs[(next + i) % musicSongs.size()];
            if (isThere ? musicClips[song->Id].clip != nullptr : !IsMissing(*song))
                return SetCurrentSong(song);
        }
    }
    if (lastSong) currentSong = lastSong;
}

bool BasicMusicPlayer::IsLastSong() const {
    return lastSong && lastSong->Id == currentSong->Id;
}

// ---- Playing

Routine BasicMusicPlayer::PlayerLoop() {
    constexpr double patience = 5;  // seconds of silence
    double lastHeard = Time::RealNow();
    while (true) {
        co_await Wait(0.01_s);
        AudioSource* source = AudioController::MusicSource();
        bool isMine = source && !IsJukeboxOn(), isOver = isMine && IsOver(*source);
        bool isLate = isOver && Time::RealNow() > lastHeard + patience;
        if (!isOver || isLate) lastHeard = Time::RealNow();
        if (!isMine) continue;
        if ((isOver && IsLastSong()) || isLate || IsMissing(*currentSong)) ChooseNextSong();
        if (!isOver && IsLastSong()) continue;
        if (FetchSong(*currentSong).clip) co_await SwitchTo(currentSong);
    }
}

Routine BasicMusicPlayer::SwitchTo(Song song) {
    Ref<AudioSource> source = AudioController::MusicSource();
    if (source->IsPlaying()) {
        StartFade(*source, 0);
        co_await WaitReal(FadeTime);
        if (!source || IsJukeboxOn()) co_return;
    }
    Log("[MusicPlayerLoop] - assign new music clip: ", song->MusicName);
    lastSong = song;
    source->Stop();
    source->SetClip(FetchSong(*song).clip);
    source->volume = 0;
    source->mute = false;  // whoever played here before may have wanted it
    source->Play();
    StartFade(*source, 1);
    co_await WaitReal(FadeTime);
}

void BasicMusicPlayer::StartFade(AudioSource& source, float targetVolume) {
    fade.Stop();
    fade = G::CoroutineManager()->StartRoutine(FadeAudioSource::StartFade(&source, FadeTime, targetVolume));
}
