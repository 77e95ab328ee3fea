/*
 * Declares a manager that offers events for a paused track and for moves to other tracks or
 * albums, without further state.
 */
#pragma once

#include "audio/Music.h"
#include "audio/MusicAlbum.h"
#include "core/engine/AbstractEngine.h"

// The albums and tracks of the jukebox.
class MusicManager : public AbstractEngine<MusicManager> {
public:
    CLASS(MusicManager, PlainEngine)

    Event<MusicAlbum&, Music&> OnMusicPaused;
    Event<Music&> OnPrevious, OnNext;
    Event<MusicAlbum&> OnNextAlbum;
};

namespace G {
MusicManager& Music();
}
