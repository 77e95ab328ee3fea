#pragma once

#include "audio/jukebox/MusicAlbum.h"
#include "core/engine/AbstractEngine.h"
#include "platform/routine/Routine.h"

class AudioSource;
class CommanderData;

// Stopping: the track that is on its way shall stop as soon as it begins.
ENUM(MusicManagerState, Idle, Playing, Stopping, Pausing, Paused, ChangeTrack)

// The jukebox: albums, and the track that plays. It moves on by itself, from track to track and from album to
// album. While it is not idle it has the source for music, and the commander's own music waits.
class MusicManager : public AbstractEngine<MusicManager> {
public:
    CLASS(MusicManager, PlainEngine)

    // ---- Playing. A track that has to be loaded first begins some frames later.
    bool Play();        // the current track, from its beginning; false when there is none
    bool Play(int ID);  // of all tracks that can be heard
    bool PlayAlbum(int ID);
    void PlayMusicBasedOnCommander(const CommanderData& commander);
    void GoOn();         // with the current track; nothing changes when it plays already
    void PlayOrPause();  // the same, but pauses what plays
    void Pause();
    void UnPause();
    void Stop();
    void Seek(float position);  // in seconds

    // ---- Choosing. A sample plays immediately; of others OnChanged tells.
    void MoveToAlbum(int albumID);
    void MoveToID(int ID);
    void MoveToMusicName(const std::string& musicName);
    void NextTrack();  // behind the last one of an album comes the next album
    void PreviousTrack();
    void NextAlbum();
    void PreviousAlbum();
    void NextInAlbum();  // behind the last one comes the first

    MusicAlbum* CurrentAlbum() const { return Albums.Current; }
    ::Music* CurrentMusic() const { return CurrentAlbum() ? CurrentAlbum()->Current : nullptr; }
    MusicAlbum* PlayingAlbum() const;
    MusicAlbum* GetMusicAlbum(int ID) const { return Albums.GetNode(ID); }
    ::Music* GetMusic(int ID) const;
    ::Music* GetMusicByMusicName(const std::string& musicName) const;  // whatever its case

    // ---- Albums
    bool Buy(MusicAlbum& album, bool force);
    void ReloadMusics(MusicAlbum& album);                         // what can be heard of it has changed
    void LoadMusics(MusicAlbum& album, Action onCompleted = {});  // measures its tracks
    void OnReady(Action onReady);                                 // synchronously when it is ready

    bool Rate(int musicAlbumID, double rate);
    bool Rate(MusicAlbum* album, double rate);
    // What all players think of it, or of each album for 0.
    void FetchMusicAlbumRate(int musicAlbumID, Callback<MusicAlbumRate> onUpdated = {});

    Event<MusicAlbum&, ::Music&, bool> OnPlay, OnStop;  // whether it worked
    Event<MusicAlbum&, ::Music&> OnMusicPaused;
    Event<MusicAlbum&, ::Music&> OnPlaying;  // in every frame
    Event<MusicAlbum&, ::Music&> OnChanged;
    Event<::Music&> OnPrevious, OnNext;
    Event<MusicAlbum&> OnPreviousAlbum, OnNextAlbum;
    Event<std::string> OnError;
    Event<MusicAlbum&, double, bool> OnRate;  // what was sent, and whether it has arrived

    TreeObject<MusicAlbum> Albums;
    std::vector<std::shared_ptr<::Music>> Musics;  // all that could be heard so far; none ever leaves
    ::Music* PlayingMusic = nullptr;               // or paused; it may have left its album meanwhile
    MusicManagerState State = MusicManagerState::Idle;
    bool InProgress = false;  // a track is on its way
    bool IsLate() const;      // so long that other music may play until it comes
    bool IsReady = false;     // once the first chapter is open

    Engines Dependencies() override;
    void PreInit() override;

protected:
    void SetUp() override;

private:
    Routine WaitForStory();

    bool Fail(const std::string& message);
    void Request(::Music& music);
    template <class... Args>
    void Tell(const Event<MusicAlbum&, ::Music&, Args...>& event, Args... args) const {  // of what plays
        if (MusicAlbum* album = PlayingAlbum()) event(*album, *PlayingMusic, args...);
    }
    void Reset();
    void EndPlaying();
    void onBGMPlay(AudioSource* source);
    void onBGMPlaying(AudioSource* source, float position);
    void onBGMStop(const std::string& name);
    void onBGMError(const std::string& name, const std::string& message);

    void Enter(MusicAlbum& album);
    void AfterMove(const Action& tell);
    std::shared_ptr<::Music> Find(const std::function<bool(const ::Music&)>& fits) const;

    std::string Describe() const {
        return CDebug::Join("[MusicManager].Ready[", IsReady, "].", State, ".InProgress[", InProgress, "].");
    }
    template <class... Parts>
    void DoLog(const Parts&... parts) const {
        CDebug::Log(Describe(), parts...);
    }

    ::Music* requested = nullptr;  // last
    double requestedAt = 0;        // in real time
    Event<> onReady;
};

namespace G {
MusicManager& Music();
}
