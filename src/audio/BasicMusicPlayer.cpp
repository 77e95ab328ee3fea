#include "audio/BasicMusicPlayer.h"

#include "core/engine/G.h"

REGISTER_CLASS(BasicMusicPlayer)

BasicMusicPlayer& G::BasicMusicPlayer() {
    return ::BasicMusicPlayer::Instance();
}
