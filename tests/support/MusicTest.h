#pragma once

#include <gtest/gtest.h>

#include "audio/AudioController.h"
#include "support/PlayerGame.h"

// A game whose music is listened to.
struct MusicTest : testing::Test {
    PlayerGame game;
    AudioSource* source = nullptr;  // there once the game has started

    std::string Playing() { return source->IsPlaying() ? source->Clip()->name : "silence"; }
};
