/*
 * Runs the jukebox: it holds albums and tracks, moves through them and keeps its State in step
 * with the sound service. Play asks for the current track and may return before the clip has
 * arrived; the onBGM handlers then tell what really happens. The current track is what was chosen,
 * requested is what was last asked for, and PlayingMusic is what is heard, so the three can
 * differ. PlayingMusic is set in onBGMPlay and cleared in EndPlaying. SetUp fills the lists, and a
 * coroutine measures the tracks once the story has got far enough.
 */
#include "audio/jukebox/MusicManager.h"

#include <algorithm>
#include <utility>

#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "audio/SoundManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/RateRequests.h"
#include "core/engine/CDebug.h"
#include "core/engine/CoroutineManager.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/CommanderData.h"
#include "platform/base/Time.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(MusicManager)

MusicManager& G::Music() {
    return MusicManager::Instance();
}

Engines MusicManager::Dependencies() {
    return {&G::Player(), G::Sound()};
}

void MusicManager::PreInit() {
    Super::PreInit();
    SoundManager* sound = G::Sound();
    sound->OnBGMPlay += {this, [this](AudioSource* source, bool, float) { onBGMPlay(source); }};
    sound->OnBGMPlaying += {this, &MusicManager::onBGMPlaying};
    sound->OnBGMStop += {this, [this](std::string name, bool, bool, float) { onBGMStop(name); }};
    sound->OnError += {this, &MusicManager::onBGMError};
}

// ---- Albums

void MusicManager::SetUp() {
    // Emptied first, so that another SetUp doesn't double the albums.
    Albums.Clear();
    for (const auto& row : G::GameDB().DB->MusicAlbums) {
        auto album = std::make_shared<MusicAlbum>(row);
        Albums.AddNode(album);
        ReloadMusics(*album);
    }
    Albums.MoveToID(G::Player().LastMusicAlbumId());
    DoLog("AlbumList[", Albums.Count(), "] ########## ", Albums.ToStringNodes());
    G::CoroutineManager()->StartRoutine(WaitForStory());
}

void MusicManager::ReloadMusics(MusicAlbum& album) {
    // Builds the list of tracks that can be heard anew. Known tracks are reused, so one that is
    // playing remains the same object and keeps its measured length.
    album.Clear();
    for (const auto& row : FindRows(G::GameDB().DB->Musics, &MusicDB::MusicAlbumId, album.ID())) {
        std::shared_ptr<::Music> music = Find([&](const ::Music& known) { return known.ID() == row->Id; });
        bool isNew = !music;
        if (isNew) music = std::make_shared<::Music>(row);
        G::Data().UserData->GetMusicSave(row->Id);  // the save has a row for each
        if (!album.Unlocked(*music)) {
            DoLog(music->FullName(), " still locked !!!");
            continue;
        }
        album.AddNode(music);
        // Nothing is removed from Musics here. A sample that a purchase has closed can still be
        // found by name while it plays.
        if (isNew) Musics.push_back(music);
    }
    if (::Music* last = album.GetNode(album.LastMusicID())) album.Current = last;
}

Routine MusicManager::WaitForStory() {
    std::function<bool()> isFirstChapterOpen = [] {
        const Chapter* prologue = G::Chapter().GetChapter(ChapterManager::PrologueID);
        const Chapter* first = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
        // Without a first chapter this stays false, whatever the prologue says.
        return first && (first->Unlocked() || (prologue && prologue->Completed()));
    };
    co_await WaitUntil(isFirstChapterOpen);
    // The loading isn't awaited, so the jukebox can be ready while some lengths still read 0.
    for (const auto& album : Albums.ToList()) LoadMusics(*album);
    // Set before the waiting actions run, so that an OnReady called by one of them is answered at
    // once and not lost in Clear.
    IsReady = true;
    DoLog("MusicManager.OnReady...");
    for (const auto& album : Albums.ToList())
        DoLog("Album : ", album->Name(), "[", album->TimePosition(), "/", album->TimeLength(), "]");
    onReady();
    onReady.Clear();
}

void MusicManager::OnReady(Action action) {
    IsReady ? action() : onReady.Add(std::move(action));
}

void MusicManager::LoadMusics(MusicAlbum& album, Action onCompleted) {
    // An empty album has no callback that could count down, so it is completed here.
    if (album.Count() == 0) return onCompleted();
    // Shared by the callbacks, which can outlive this call. With three tracks it goes from 3 to 0,
    // and the last to arrive calls onCompleted. Failed tracks count as well.
    auto missing = std::make_shared<int>(album.Count());
    for (const std::shared_ptr<::Music>& music : album.ToList()) {
        DoLog("Trying to load[", music->Type(), "] '", music->FullName(), "'");
        auto onLoaded = [=, this, name = album.Name()](std::shared_ptr<AudioClip> clip) {
            if (clip) {
                music->TimeLength = float(clip->Length().value);
                CDebug::Log("[Music].", clip->name, " : ", music->TimeLength);
                auto onUnload = [name = clip->name] { CDebug::Log("[SoundManager].Clip unloaded : ", name); };
                // Only the length was wanted, so the clip isn't kept.
                G::Sound()->Unload(clip, onUnload);
            } else {
                CDebug::LogError(Describe(), "failed to load AudioClip of '", music->MusicName(), "' !!!");
            }
            if (--*missing > 0) return;
            DoLog("LoadMusics '", name, "' finished...");
            onCompleted();
        };
        // LoadBGM wouldn't do here: when it finds no clip it raises OnError and leaves the
        // callback out, and the count would not reach 0.
        G::Sound()->LoadBGMResource(music->MusicName(), {this, onLoaded});
    }
}

bool MusicManager::Buy(MusicAlbum& album, bool force) {
    return G::Player().Purchase(album, force);
}

// ---- Finding

std::shared_ptr<Music> MusicManager::Find(const std::function<bool(const ::Music&)>& fits) const {
    auto found = std::ranges::find_if(Musics, [&](const auto& music) { return fits(*music); });
    return found == Musics.end() ? nullptr : *found;
}

// The pointer outlasts the temporary because Musics goes on owning the track.
Music* MusicManager::GetMusic(int ID) const {
    return Find([ID](const ::Music& music) { return music.ID() == ID; }).get();
}

Music* MusicManager::GetMusicByMusicName(const std::string& musicName) const {
    return Find([&](const ::Music& music) { return Utf8::EqualsIgnoreCase(music.MusicName(), musicName); })
        .get();
}

MusicAlbum* MusicManager::PlayingAlbum() const {
    return PlayingMusic ? GetMusicAlbum(PlayingMusic->MusicAlbumID()) : nullptr;
}

// ---- Playing

bool MusicManager::Fail(const std::string& message) {
    CDebug::LogError(Describe(), message);
    OnError(message);
    return false;
}

// Stops what is playing and asks for the current track. True means that a request is under way,
// not that anything can be heard yet.
bool MusicManager::Play() {
    if (State == MusicManagerState::ChangeTrack) return true;  // it goes on to the next one already
    if (!CurrentAlbum()) return Fail("No album to play !!!");
    ::Music* music = CurrentMusic();
    if (!music) return Fail("No music to play !!!");
    // The track is on its way already, so it isn't asked for twice. State is set again because
    // Stop may have left it at Stopping, which would end the track on arrival.
    if (InProgress && requested == music) {
        State = MusicManagerState::Playing;
        return true;
    }
    if (PlayingMusic) {
        // Has to be set before Stop, which raises OnBGMStop within the call. In the Playing state
        // onBGMStop would take this for the end of the track and move on to the next one.
        State = MusicManagerState::ChangeTrack;
        PlayingMusic->Stop();
    }
    State = MusicManagerState::Playing;
    Request(*music);
    return true;
}

void MusicManager::Request(::Music& music) {
    // Noted before the track is asked for, in case the answer comes within the call.
    InProgress = true;
    requestedAt = Time::RealNow();
    requested = &music;
    music.Play();
}

bool MusicManager::Play(int ID) {
    MoveToID(ID);
    return Play();
}

bool MusicManager::PlayAlbum(int ID) {
    Albums.MoveToID(ID);
    if (!CurrentAlbum()) return Fail("CurrentAlbum is NULL !!!");
    CurrentAlbum()->MoveFirst();
    return Play();
}

void MusicManager::PlayMusicBasedOnCommander(const CommanderData& commander) {
    int album = commander.MusicAlbumID();
    // An album that is current already is left as it is, whether it plays or not.
    if (CurrentAlbum() && CurrentAlbum()->ID() == album) return;
    PlayAlbum(album);
    G::Player().Save().LastMusicAlbumId = album;
}

void MusicManager::GoOn() {
    if (!Initialized()) return CDebug::LogError("[UIPanelMusicJukeBox].Not ready yet !!!");
    // A pause counts only if the paused track is still the chosen one. Otherwise the chosen one is
    // started, and a track that plays already is left alone.
    bool isCurrent = PlayingMusic && PlayingMusic == CurrentMusic();
    if (isCurrent && State == MusicManagerState::Paused) return UnPause();
    if (!isCurrent || State != MusicManagerState::Playing) Play();
}

void MusicManager::PlayOrPause() {
    // With another track chosen than the one that plays, the same button starts the chosen one.
    if (State == MusicManagerState::Playing && PlayingMusic == CurrentMusic()) return Pause();
    GoOn();
}

void MusicManager::Pause() {
    if (State != MusicManagerState::Playing || !PlayingMusic) return;
    State = MusicManagerState::Pausing;
    bool isPaused = G::Sound()->PauseBGM();
    // If the sound service has no source to pause, the state falls back to Playing and nobody is
    // told.
    State = isPaused ? MusicManagerState::Paused : MusicManagerState::Playing;
    if (isPaused) Tell(OnMusicPaused);
}

void MusicManager::UnPause() {
    if (State != MusicManagerState::Paused || !G::Sound()->UnPauseBGM()) return;
    State = MusicManagerState::Playing;
    Tell(OnPlay, true);
}

void MusicManager::Stop() {
    if (State != MusicManagerState::Playing && State != MusicManagerState::Paused) return;
    State = MusicManagerState::Stopping;
    if (PlayingMusic) PlayingMusic->Stop();
    // A track that is still loading can't be called back. State then stays at Stopping, and
    // onBGMPlay stops the track when it arrives.
    if (!InProgress) Reset();
}

void MusicManager::Seek(float position) {
    if (!CurrentMusic()) return;
    // The length is 0 until the track was measured, so until then a position above 0 is refused.
    if (position > CurrentMusic()->TimeLength)
        return CDebug::LogWarning(Describe(), "Music TimeLength[", CurrentMusic()->TimeLength,
                                  "] is shorter than '", position, "'");
    G::Sound()->Seek(position);
}

// ---- What the sound service tells

bool MusicManager::IsLate() const {
    constexpr double timeout = 5;  // seconds
    // Asked for at 100.0, a track is late after 105.0 if it hasn't arrived by then.
    return InProgress && Time::RealNow() > requestedAt + timeout;
}

void MusicManager::Reset() {
    requested = nullptr;
    InProgress = false;
    // Idle before EndPlaying raises OnStop, so that a listener finds the jukebox ready for a new
    // request.
    State = MusicManagerState::Idle;
    EndPlaying();
}

void MusicManager::EndPlaying() {
    // The album is found through PlayingMusic, so it is looked up before that is cleared.
    // Listeners of OnStop already see nothing playing, and a second call returns without raising
    // it again.
    MusicAlbum* album = PlayingAlbum();
    ::Music* music = std::exchange(PlayingMusic, nullptr);
    if (!music) return;
    music->Position = 0;
    if (album) OnStop(*album, *music, true);
}

void MusicManager::onBGMPlay(AudioSource* source) {
    ::Music* music = GetMusicByMusicName(source->Clip()->name);
    if (!music) return Reset();  // other music has taken its place
    // Say A was asked for and then B. If A arrives first, B is still awaited and A is passed over.
    // If B came first, InProgress is false already and A has now taken its place, so B is
    // requested again from the position it had reached.
    if (requested && requested != music) {
        // Tracks may arrive in another order than they were asked for.
        if (!InProgress) Request(*requested);
        return;
    }
    InProgress = false;
    PlayingMusic = music;
    music->TimeLength = float(source->Clip()->Length().value);  // nobody measures what was bought elsewhere
    // Stop was called during loading. PlayingMusic is set by now, so onBGMStop recognises the
    // track and OnStop is raised. Reset then only has to clear the rest.
    if (State == MusicManagerState::Stopping) {
        music->Stop();
        return Reset();
    }
    State = MusicManagerState::Playing;
    Tell(OnPlay, true);
}

void MusicManager::onBGMPlaying(AudioSource*, float position) {
    if (!PlayingMusic) return;
    PlayingMusic->Position = position;
    Tell(OnPlaying);
}

void MusicManager::onBGMStop(const std::string& name) {
    if (!PlayingMusic || !Utf8::EqualsIgnoreCase(PlayingMusic->MusicName(), name)) return;
    // EndPlaying clears PlayingMusic, but the track is needed below to find the one that follows
    // it.
    const ::Music* music = PlayingMusic;
    EndPlaying();
    // Music that ends while paused, for instance because others took the source, isn't followed by
    // a next track.
    if (State == MusicManagerState::Paused) return Reset();
    if (State != MusicManagerState::Playing) return;  // it was told to stop

    // Reached when the track ended by itself or somebody else stopped it. In this state Play
    // returns at once, so the moves below only choose: for samples AfterMove calls GoOn, which
    // would otherwise request the track already.
    State = MusicManagerState::ChangeTrack;
    MusicAlbum* album = GetMusicAlbum(music->MusicAlbumID());
    if (album && album->GetNode(music->ID())) {  // else the album was bought meanwhile
        // The player may have turned to another album meanwhile. What follows is the successor of
        // the track that was heard.
        Albums.MoveToID(album->ID());
        album->MoveToID(music->ID());
        NextTrack();
    }
    // Lifts the block in Play, which now makes the one request for the chosen track.
    State = MusicManagerState::Idle;
    Play();
}

void MusicManager::onBGMError(const std::string& name, const std::string& message) {
    CDebug::LogError(Describe(), "onBGMError[", State, "] : ", name, ", err : ", message);
    // Errors about other clips must not end what is playing or awaited.
    if (!requested || requested->MusicName() != name) return;
    Reset();
    OnError(message);
}

// ---- Choosing

// Where it plays, or at its beginning.
void MusicManager::Enter(MusicAlbum& album) {
    // A match means that PlayingMusic isn't null, as PlayingAlbum gives null without it.
    if (&album == PlayingAlbum())
        album.MoveToID(PlayingMusic->ID());
    else
        album.MoveFirst();
}

// Only chooses and tells the listeners. Playing is left to a following GoOn or Play.
void MusicManager::MoveToAlbum(int albumID) {
    Albums.MoveToID(albumID);
    if (!CurrentAlbum()) return (void)Fail("CurrentAlbum is NULL !!!");
    Enter(*CurrentAlbum());
    if (CurrentMusic()) OnChanged(*CurrentAlbum(), *CurrentMusic());
}

void MusicManager::MoveToID(int ID) {
    ::Music* music = GetMusic(ID);
    if (!music) return (void)Fail("No music found by ID '" + ::ToString(ID) + "' !!!");
    MusicAlbum* album = GetMusicAlbum(music->MusicAlbumID());
    if (!album) return (void)Fail("No album found by ID '" + ::ToString(music->MusicAlbumID()) + "' !!!");
    Albums.MoveToID(album->ID());
    album->MoveToID(ID);
    if (CurrentMusic()) OnChanged(*album, *CurrentMusic());
}

void MusicManager::MoveToMusicName(const std::string& musicName) {
    ::Music* music = GetMusicByMusicName(musicName);
    if (!music) return (void)Fail("No music found by name '" + musicName + "' !!!");
    MoveToID(music->ID());
}

void MusicManager::AfterMove(const Action& tell) {
    if (!CurrentMusic()) return;
    // Samples are played as soon as they are moved to, without the events of a move. For full
    // tracks the listeners are told and nothing is started here.
    if (CurrentMusic()->Type() == MusicType::Sample) return GoOn();
    tell();
    OnChanged(*CurrentAlbum(), *CurrentMusic());
}

void MusicManager::NextTrack() {
    DoLog("NextTrack");
    if (!CurrentMusic()) return;
    // After the last track comes the next album, and after the last album the first one again.
    if (!CurrentMusic()->Next) return NextAlbum();
    CurrentAlbum()->MoveNext();
    AfterMove([this] { OnNext(*CurrentMusic()); });
}

void MusicManager::PreviousTrack() {
    DoLog("PreviousTrack");
    if (!CurrentMusic()) return;
    if (!CurrentMusic()->Prev) return PreviousAlbum();
    CurrentAlbum()->MovePrevious();
    AfterMove([this] { OnPrevious(*CurrentMusic()); });
}

void MusicManager::NextInAlbum() {
    if (!CurrentMusic()) return;
    // Stays within the album, unlike NextTrack: with three tracks, the third is followed by the
    // first.
    CurrentMusic()->Next ? CurrentAlbum()->MoveNext() : CurrentAlbum()->MoveFirst();
    AfterMove([this] { OnNext(*CurrentMusic()); });
}

void MusicManager::NextAlbum() {
    DoLog("NextAlbum");
    if (!CurrentAlbum()) return;
    CurrentAlbum()->Next ? Albums.MoveNext() : Albums.MoveFirst();
    Enter(*CurrentAlbum());
    AfterMove([this] { OnNextAlbum(*CurrentAlbum()); });
}

void MusicManager::PreviousAlbum() {
    DoLog("PreviousAlbum");
    if (!CurrentAlbum()) return;
    CurrentAlbum()->Prev ? Albums.MovePrevious() : Albums.MoveLast();
    Enter(*CurrentAlbum());
    AfterMove([this] { OnPreviousAlbum(*CurrentAlbum()); });
}

// ---- What players think of albums

bool MusicManager::Rate(int musicAlbumID, double rate) {
    return Rate(GetMusicAlbum(musicAlbumID), rate);
}

bool MusicManager::Rate(MusicAlbum* album, double rate) {
    if (!album) return false;
    DoLog("MusicAlbum.Rate(", rate, ")");
    // Tracking is told of failed ratings too; only OnRate carries the success.
    auto onSent = [this](bool success, MusicAlbum* rated, double sent) {
        OnRate(*rated, sent, success);
        G::Tracking()->DoTrack("MusicAlbumRateCompleted", {{"MusicAlbumId", rated->ID()}, {"Value", sent}});
    };
    SendRating("MusicAlbumRate", MusicAlbumUserRate{album->ID(), G::User().UserID(), rate}, *album,
               Callback<bool, MusicAlbum*, double>(this, onSent));
    // The rating is on its way. Whether it worked is told by OnRate.
    return true;
}

void MusicManager::FetchMusicAlbumRate(int musicAlbumID, Callback<MusicAlbumRate> onUpdated) {
    DoLog("FetchMusicAlbumRate(", musicAlbumID, ")");
    // The member pointers name the field of the request that takes the album's ID, and the member
    // of the album that holds its rating.
    FetchRatings(Albums.ToList(), musicAlbumID, &MusicAlbumRateFetchRequest::MusicAlbumId,
                 &MusicAlbum::MusicAlbumRate, G::User().UserID(), std::move(onUpdated));
}
