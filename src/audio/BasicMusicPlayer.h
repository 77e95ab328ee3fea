#pragma once

#include "core/engine/AbstractEngine.h"

// Plays the album of the current commander.
class BasicMusicPlayer : public AbstractEngine<BasicMusicPlayer> {
public:
    CLASS(BasicMusicPlayer, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
::BasicMusicPlayer& BasicMusicPlayer();
}
