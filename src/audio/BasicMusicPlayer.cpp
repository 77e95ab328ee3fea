#include "audio/BasicMusicPlayer.h"

REGISTER_CLASS(BasicMusicPlayer)

BasicMusicPlayer& G::BasicMusicPlayer() {
    return ::BasicMusicPlayer::Instance();
}
