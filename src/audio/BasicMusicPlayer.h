#pragma once

#include <map>

#include "core/engine/AbstractEngine.h"
#include "core/engine/Logger.h"
#include "core/records/Table.h"
#include "platform/audio/AudioSource.h"

class CommanderData;
struct MusicDB;

// Plays the album of the present commander, song after song. All songs are fetched in the background and
// stay in memory, so that they follow each other without a pause.
class BasicMusicPlayer : public AbstractEngine<BasicMusicPlayer> {
public:
    CLASS(BasicMusicPlayer, PlainEngine)

    // Begins with the song that the album stopped at. Without a commander what plays goes on.
    void PlayMusicBasedOnCommander(const CommanderData* commander);

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    double UpdateInterval() const override { return 0.5; }

private:
    static constexpr Logger Log{"[BasicMusicPlayer]."};

    using Song = std::shared_ptr<MusicDB>;
    MEMBER_ENUM(clipStatus, NotReady, Fetching, Ready)
    struct SongClip {
        clipStatus status = clipStatus::NotReady;
        std::shared_ptr<AudioClip> clip;  // null until ready, and when it is missing everywhere
    };

    Routine FetchAlbums();
    Routine FetchSong(Song song);
    Routine WaitForCommander();
    void SetCurrentSong(Song song);
    void ChooseNextSong();

    Routine PlayerLoop();
    Routine PrepareCurrentSong();
    Routine PlayCurrentSong();
    void StartFade(AudioSource& source, float targetVolume);

    int musicAlbumId = 0;
    Table<MusicDB> musicSongs;           // of this album
    Song currentSong;                    // that shall play; null when the album is empty
    Song lastSong;                       // that plays, or did last
    std::map<int, SongClip> musicClips;  // by the song's ID
    RoutineHandle playerLoop, fade;
};

namespace G {
::BasicMusicPlayer& BasicMusicPlayer();
}
