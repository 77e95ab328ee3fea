/*
 * Keeps the commander's album playing on the music source that AudioController provides.
 * FetchAlbums fills musicClips in the background, while PlayerLoop has a song fetched itself when
 * it is wanted but not ready. Choosing and playing are apart: a choice only sets currentSong, and
 * the loop notices that it differs from lastSong, fades the old music out and the new one in.
 * WaitForCommander makes the first choice once the story is there, and that starts the loop. While
 * the jukebox is on, the loop starts nothing.
 */
#include "audio/BasicMusicPlayer.h"

#include <algorithm>

#include "audio/AudioController.h"
#include "audio/FadeAudioSource.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "core/engine/CoroutineManager.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/CommanderManager.h"
#include "menus/UIManager.h"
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
    // A song of 180 seconds counts as over once it has passed 177, which leaves the time for its
    // fade-out.
    return source.PlayTime() > source.Clip()->Length() - FadeTime;
}

// The player has chosen other music. Without a network it may never come.
bool IsJukeboxOn() {
    return G::Music().State != MusicManagerState::Idle && !G::Music().IsLate();
}

// Then the story has the network for itself. For a new player it follows the title immediately.
bool IsStoryAwaited() {
    StateMenu state = G::UI()->currentStateMenu;
    // A prologue that can't be found counts as not completed, so the initial menu then holds
    // downloads back as well.
    const Chapter* prologue = G::Chapter().GetChapter(ChapterManager::PrologueID);
    return state == StateMenu::loadDialogue || state == StateMenu::loadingStory ||
           (state == StateMenu::initial && !(prologue && prologue->Completed()));
}

std::string NameOf(const std::shared_ptr<MusicDB>& song) {
    return song ? song->MusicName : "";
}

// None as long as the story is not there to play to.
const CommanderData* FindCommander() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter && !chapter->SubChapters().empty() ? G::CommanderManager().GetSelectedCommander()
                                                      : nullptr;
}

}  // namespace

Engines BasicMusicPlayer::Dependencies() {
    return {&G::GameDB(), &G::Data()};
}

void BasicMusicPlayer::SetUp() {
    // Otherwise a fade still running would go on changing the volume of music that something else
    // has just started.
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
            Log("[FetchAlbum] - Fetching Song: ", song->MusicName);
            co_await FetchSong(song);
        }
    }
}

Routine BasicMusicPlayer::FetchSong(Song song) {
    Log("[FetchSong] - Start Fetching Song: ", song->MusicName);
    // Creates the entry if there is none. The reference is kept across waits and inside the
    // callback, which works because a std::map never moves its entries and none are erased;
    // another container could leave it dangling.
    SongClip& known = musicClips[song->Id];
    if (known.status == clipStatus::Ready) {
        Log("[FetchSong] - Song already ready!: ", song->MusicName);
        Log("[FetchSong] - Music clip exists?: ", known.clip != nullptr);
        co_return;
    }
    auto onFetched = [&known, song](std::shared_ptr<AudioClip> clip) {
        Log("[FetchSong] - Done Fetching Song: ", song->MusicName);
        if (!known.clip) known.clip = clip;  // it may be wanted while all are fetched, too
        // Set even when no clip came, so that whoever waits for the song goes on and a missing one
        // isn't requested again.
        known.status = clipStatus::Ready;
    };
    while (IsStoryAwaited() && !LocalCopy(song->MusicName).Exists()) co_await WaitReal(0.25_s);
    // Songs with a local copy skip the wait above, since they don't need the network that the
    // story is waiting for.
    G::Sound()->LoadBGMResource(song->MusicName, {this, onFetched});
    std::function<bool()> isReady = [&known] { return known.status == clipStatus::Ready; };
    co_await WaitUntil(isReady);
    Log("[FetchSong] - Finish Fetching Song: ", song->MusicName);
}

// ---- Which song

Routine BasicMusicPlayer::WaitForCommander() {
    while (!FindCommander()) co_await WaitReal(0.25_s);
    PlayMusicBasedOnCommander(FindCommander());
}

void BasicMusicPlayer::PlayMusicBasedOnCommander(const CommanderData* commander) {
    if (!commander) return;
    // Set before SetCurrentSong, which notes the song in the save of this album.
    musicAlbumId = commander->MusicAlbumID();
    const Table<MusicDB>& songs = G::GameDB().DB->Musics;
    musicSongs = FindRows(songs, &MusicDB::MusicAlbumId, musicAlbumId, &MusicDB::Type, MusicType::Full);
    // Also a sample, when the jukebox has left it there.
    Song song =
        FindRow(songs, &MusicDB::Id, G::Data().UserData->GetMusicAlbumSave(musicAlbumId)->LastMusicId);
    // Covers an album without a remembered song, or with one that no longer exists. If the album
    // has no full songs either, the choice is null and the loop fades to silence.
    if (!song && !musicSongs.empty()) song = musicSongs.front();
    SetCurrentSong(song);
    // Started just once. Later calls only change the choice, which the running loop picks up by
    // itself.
    if (!playerLoop) playerLoop = G::CoroutineManager()->StartRoutine(PlayerLoop());
}

void BasicMusicPlayer::SetCurrentSong(Song song) {
    currentSong = std::move(song);
    if (currentSong) G::Data().UserData->GetMusicAlbumSave(musicAlbumId)->LastMusicId = currentSong->Id;
}

void BasicMusicPlayer::ChooseNextSong() {
    if (musicSongs.empty()) return;
    auto current = std::ranges::find(musicSongs, currentSong);
    // A song outside the list, such as a sample, also leads to the first one. With songs 1, 2 and
    // 3, song 2 is followed by 3, and 3 by 1.
    bool isLast = current == musicSongs.end() || current + 1 == musicSongs.end();
    SetCurrentSong(isLast ? musicSongs.front() : current[1]);
}

// ---- Playing

Routine BasicMusicPlayer::PlayerLoop() {
    while (true) {
        co_await Wait(0.01_s);
        AudioSource* source = AudioController::MusicSource();
        if (!source || IsJukeboxOn()) continue;
        // An unchanged choice matters only when its song is over. In an album of one song
        // ChooseNextSong returns the same song, and the steps below then play it again.
        if (currentSong == lastSong) {
            if (!currentSong || !IsOver(*source)) continue;
            Log("[MusicPlayerLoop] - No clip of time is up: ", currentSong->MusicName);
            ChooseNextSong();
        }
        if (currentSong != lastSong)
            Log("[MusicPlayerLoop] - Difference between current and last song: ", NameOf(currentSong), ":",
                NameOf(lastSong));
        co_await PrepareCurrentSong();
        // Asked again, since the player may have turned to the jukebox while the song was being
        // fetched.
        if (!IsJukeboxOn()) co_await PlayCurrentSong();
    }
}

// Whichever it is in the end: another one may be wanted meanwhile.
Routine BasicMusicPlayer::PrepareCurrentSong() {
    while (currentSong) {
        Song song = currentSong;
        auto known = musicClips.find(song->Id);
        bool isReady = known != musicClips.end() && known->second.status == clipStatus::Ready;
        const char* state = isReady                     ? "ready: "
                            : known == musicClips.end() ? "did not exist in clipstatusdict: "
                                                        : "not ready: ";
        Log("[MusicPlayerLoop] - current song ", state, song->MusicName);
        if (isReady) co_return;
        co_await FetchSong(song);
    }
}

Routine BasicMusicPlayer::PlayCurrentSong() {
    Ref<AudioSource> source = AudioController::MusicSource();
    if (source && source->Clip()) {
        Log("[MusicPlayerLoop] - existing song fade out: ", NameOf(lastSong));
        StartFade(*source, 0);
        // Timed apart from the fade, so the loop goes on even if OnBGMPlay has stopped it.
        co_await WaitReal(FadeTime);
        // The choice may have changed during the fade-out, and the new song may not be fetched
        // yet.
        co_await PrepareCurrentSong();
    }
    // The source may have gone or the jukebox started during the waits. As lastSong is still the
    // old one, a changed song stays pending and a later round tries again.
    if (!source || IsJukeboxOn()) co_return;
    lastSong = currentSong;
    source->Stop();
    // The clip is null for a song that could not be found. IsOver then reports it as over, and the
    // loop moves on to the next.
    source->SetClip(lastSong ? musicClips[lastSong->Id].clip : nullptr);
    if (!lastSong) co_return;
    Log("[MusicPlayerLoop] - assign new music clip: ", lastSong->MusicName);
    source->volume = 0;
    source->mute = false;  // whoever played here before may have wanted it
    source->Play();
    Log("[MusicPlayerLoop] - start fading in: ", lastSong->MusicName);
    StartFade(*source, 1);
    // Keeps the loop from judging or replacing the song before its fade-in has had its time.
    co_await WaitReal(FadeTime);
}

void BasicMusicPlayer::StartFade(AudioSource& source, float targetVolume) {
    // One handle serves both directions, so a fade-in and a fade-out never pull at the volume
    // together.
    fade.Stop();
    fade = G::CoroutineManager()->StartRoutine(FadeAudioSource::StartFade(&source, FadeTime, targetVolume));
}
