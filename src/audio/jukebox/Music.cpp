/*
 * Lets a track play and stop itself through the sound service, by the name of its clip, and asks
 * its album and the manager whether it is unlocked or playing.
 */
#include "audio/jukebox/Music.h"

#include "audio/SoundManager.h"
#include "audio/jukebox/MusicManager.h"

void Music::Play() {
    CDebug::Log("[Music].Trying to Play '", Title(), "' of '", Artist(), "'... : ", MusicName());
    G::Sound()->PlayBGM(MusicName(), 0, Position);
}

bool Music::Stop() {
    CDebug::Log("[Music].Trying to Stop '", Title(), "' of '", Artist(), "'... : ", MusicName());
    return G::Sound()->StopBGM(MusicName());
}

bool Music::Unlocked() const {
    MusicAlbum* album = G::Music().GetMusicAlbum(MusicAlbumID());
    return album && album->Unlocked(*this);
}

bool Music::IsPlaying() const {
    return G::Music().PlayingMusic == this;
}
